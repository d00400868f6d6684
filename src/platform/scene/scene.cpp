/*
 * Builds, copies, searches and takes apart the tree of live objects, and switches between named
 * scenes. Destroy and Load just note a wish: DestroyDue and SwitchScene carry it out later, so the
 * code that asked can run on with its objects intact. Both go through DestroyNow, which lets
 * components say goodbye before memory is freed. Copying takes two passes over a subtree, linked
 * by the temporary m_copy mark on each original. The layer functions at the end stand apart and
 * turn names into bit numbers.
 */
#include "platform/scene/scene.h"

#include "platform/scene/carrier.h"
#include "platform/scene/failure.h"
#include "platform/scene/routine_scheduler.h"
#include "platform/scene/scene_tree.h"
#include "platform/scene/time.h"

// Live objects without a parent, in sibling order. Templates without a parent are in no list, so
// searches and scene switches don't meet them.
std::vector<SceneObject*> SceneTree::roots;
// Wishes to destroy, each with the time from which it is due. The targets are references, as one
// may be gone before its turn comes.
std::vector<SceneTree::Doomed> SceneTree::doomed;

namespace {

// `next` is set between a Load and the switch that serves it, and empty otherwise.
struct SceneDefinitions {
    std::map<std::string, std::function<void()>> builders;
    std::string current;
    std::optional<std::string> next;
};
// A local static is built at first use, so Define works even while other files still initialise
// their own statics.
SceneDefinitions& Definitions() {
    static SceneDefinitions definitions;
    return definitions;
}

}  // namespace

// Copies trees: first all objects and components, then their fields, with references turned to the copies.
class SceneCopier {
public:
    // The order matters. Fields are copied once every twin exists, as a field may refer to
    // something later in the tree. The m_copy marks are cleared before UpdateActive, whose
    // callbacks may start another copy. The parent is linked after the copying, so an object can
    // be copied to a place below itself without the walk running into its own copy.
    static SceneObject& Copy(const SceneObject& original, SceneObject* parent, bool isTemplate,
                             const Scene::Wanted& isWanted = {}) {
        SceneCopier copier(isTemplate, isWanted);
        SceneObject* copy = copier.CopyTree(original);
        for (auto& [from, to] : copier.m_components) copier.CopyFields(*from, *to);
        for (Entity* entity : copier.m_originals) entity->m_copy = nullptr;
        copy->m_parent = parent;
        if (parent)
            parent->m_children.push_back(copy);
        else if (!isTemplate)
            SceneTree::roots.push_back(copy);
        copy->UpdateActive();
        return *copy;
    }

private:
    SceneCopier(bool isTemplate, const Scene::Wanted& isWanted) : m_isTemplate(isTemplate), m_isWanted(isWanted) {}

    // The mark sits on the original, so turning a reference needs no lookup table. Each marked
    // entity is listed in m_originals, or its mark would leak into the next copy.
    void Pair(const Entity& original, Entity& copy) {
        const_cast<Entity&>(original).m_copy = &copy;
        m_originals.push_back(const_cast<Entity*>(&original));
    }

    // Makes the bare twins and wakes none of them. The layer comes from the original, whereas Make
    // takes it from the parent.
    SceneObject* CopyTree(const SceneObject& original) {
        auto* copy = new SceneObject(original.m_name, m_isTemplate);
        Pair(original, *copy);
        copy->m_tag = original.m_tag;
        copy->m_layer = original.m_layer;
        copy->m_isSelfActive = original.m_isSelfActive;
        copy->SetLocalPlace(original.m_localPosition, original.m_localRotation, original.m_localScale);
        copy->m_components.reserve(original.m_components.size());
        for (const Component* component : original.m_components) {
            // An empty predicate wants everything. A refused object takes all below it along, and
            // the topmost object is never asked about.
            if (m_isWanted && !m_isWanted(*component)) continue;
            Component* twin = component->Class().create();
            twin->m_object = copy;
            twin->m_isEnabled = component->m_isEnabled;
            copy->m_components.push_back(twin);
            Pair(*component, *twin);
            m_components.emplace_back(component, twin);
        }
        copy->m_children.reserve(original.m_children.size());
        for (const SceneObject* child : original.m_children) {
            if (m_isWanted && !m_isWanted(*child)) continue;
            SceneObject* twin = CopyTree(*child);
            twin->m_parent = copy;
            copy->m_children.push_back(twin);
        }
        return copy;
    }

    // Walks from the component's own class up through its bases. One offset serves both sides,
    // because the twin was made by the same class.
    static void CopyFields(const Component& from, Component& to) {
        for (const ClassInfo* info = &from.Class(); info; info = info->base) {
            for (const FieldInfo& field : info->fields) {
                const TypeInfo& type = field.type();
                void* target = reinterpret_cast<char*>(&to) + field.offset;
                type.copy(target, reinterpret_cast<const char*>(&from) + field.offset);
                // The value is first copied as it is, still pointing into the original tree, and
                // then corrected in the copy alone.
                TurnToCopies(type, target);
            }
        }
    }

    static void TurnToCopies(const TypeInfo& type, void* field) {
        switch (type.kind) {
            case TypeKind::Object:
            case TypeKind::Component: {
                Entity* entity = type.getEntity(field);
                // Without a mark the target lies outside the copied tree, or was refused by the
                // predicate, and the reference stays on the original.
                if (entity && entity->m_copy) type.setEntity(field, entity->m_copy);
                break;
            }
            case TypeKind::List: {
                const TypeInfo& element = *type.element();
                // Lists of plain values are done after the copy, so a long one costs no walk.
                if (!element.HoldsEntities()) break;
                for (size_t i = 0, count = type.count(field); i < count; ++i) TurnToCopies(element, type.at(field, i));
                break;
            }
            case TypeKind::Record:
                for (const FieldInfo& part : type.fields())
                    TurnToCopies(part.type(), static_cast<char*>(field) + part.offset);
                break;
            case TypeKind::Callbacks: {
                auto& handlers = static_cast<CallbackList*>(field)->Handlers();
                // What code added belongs to the original alone.
                std::erase_if(handlers, [](const CallbackList::Handler& handler) { return handler.method.empty(); });
                for (CallbackList::Handler& handler : handlers) {
                    Component* target = handler.target.Get();
                    if (target && target->m_copy) handler.target = static_cast<Component*>(target->m_copy);
                    // Arguments stored with a handler can name objects too, and would otherwise
                    // still mean the original's.
                    for (Value& argument : handler.arguments)
                        if (Ref<Entity>* entity = argument.AsEntity())
                            if (Entity* named = entity->Get(); named && named->m_copy) *entity = named->m_copy;
                }
                break;
            }
            default:
                break;
        }
    }

    bool m_isTemplate;
    // A reference is enough: the copier lives inside Copy, and the argument, even the default one,
    // lasts until that call ends.
    const Scene::Wanted& m_isWanted;
    std::vector<Entity*> m_originals;
    std::vector<std::pair<const Component*, Component*>> m_components;
};

SceneObject* SceneTree::Make(std::string name, SceneObject* parent, bool isTemplate) {
    auto* object = new SceneObject(std::move(name), isTemplate);
    object->m_parent = parent;
    if (parent) {
        object->m_layer = parent->m_layer;
        parent->m_children.push_back(object);
        // The new object has no children yet, so setting its own flag does what MarkMoved would do
        // for a whole subtree.
        object->m_isPlaceStale = true;
    } else if (!isTemplate) {
        roots.push_back(object);
    }
    // Set directly, as there are no components to wake yet.
    object->m_isActive = !isTemplate && (!parent || parent->m_isActive);
    return object;
}

// Counts an object below a doomed one as well. With a delay of 2 asked for at second 10, the
// answer is no at 11 and yes from 12 on. Entries for single components give no `whole` and don't
// count.
bool SceneTree::EndsThisFrame(const SceneObject& object) {
    return std::ranges::any_of(doomed, [&](const Doomed& entry) {
        Ref<SceneObject> whole = entry.target.As<SceneObject>();
        return whole && entry.due <= Time::SinceStart() && object.IsChildOf(*whole);
    });
}

// The exchange makes the goodbye happen once per creation, and skips components that were never
// created. It comes before the callback, so a nested call finds nothing left to do.
void SceneTree::SayGoodbye(Component& component) {
    if (!std::exchange(component.m_isCreated, false)) return;
    component.m_hasLeft = true;
    RunCallback("OnDestroy", component, [&] { component.OnDestroy(); });
}

// Can run again over the same tree: `parts` takes each object once, while `created` takes whoever
// still owes a goodbye. It goes below parts already marked, since a goodbye may have added
// something there.
void SceneTree::Doom(SceneObject& part, std::vector<SceneObject*>& parts, std::vector<Component*>& created) {
    if (!std::exchange(part.m_isDoomed, true)) parts.push_back(&part);
    for (Component* component : part.m_components)
        if (component->m_isCreated) created.push_back(component);
    for (SceneObject* child : part.m_children) Doom(*child, parts, created);
}

static void SetDownPassengers(SceneObject& object) {
    for (size_t i = 0; i < object.ComponentCount(); ++i)
        if (auto* carrier = dynamic_cast<Carrier*>(&object.ComponentAt(i))) carrier->SetDown();
}

// Destruction is final: what a goodbye moves out of the tree goes with it all the same.
void SceneTree::DestroyNow(SceneObject& object) {
    // A goodbye may ask for the destruction of an object that is already being destroyed. The
    // outer call finishes that work.
    if (object.m_isDoomed) return;
    SetDownPassengers(object);
    std::vector<SceneObject*> parts;
    std::vector<Ref<SceneObject>> tops{object};
    // All are still there while each says goodbye. What a goodbye adds to the tree says its own.
    for (;;) {
        // If a goodbye adds a child with a created component, the second round finds just that
        // one, and the third finds none and leaves the loop with `tops` still filled from the
        // round before.
        std::vector<Component*> created;
        for (Ref<SceneObject> top : tops) Doom(*top, parts, created);
        if (created.empty()) break;
        // Three passes, so that everyone is disabled before the first goodbye, and no routine is
        // stopped here before the last one.
        for (Component* component : created) component->Disable();
        for (Component* component : created) SayGoodbye(*component);
        for (Component* component : created) component->StopRoutines();
        tops.clear();
        // A part whose parent isn't doomed is the top itself or was moved elsewhere by a goodbye.
        // Deleting the tops deletes the parts below them, so listing others would delete twice.
        for (SceneObject* part : parts)
            if (!part->m_parent || !part->m_parent->m_isDoomed) tops.push_back(part);
    }
    for (Ref<SceneObject> top : tops) delete top.Get();
}

void SceneTree::DestroyNow(Component& component) {
    // The component goes with its object, whose destruction is already under way.
    if (component.m_object->m_isDoomed) return;
    component.Disable();
    SayGoodbye(component);
    Delete(component);
}

void SceneTree::Delete(Component& component) {
    // What its routines hold may use its members as they end.
    RoutineScheduler::Forget(component);
    std::erase(component.m_object->m_components, &component);
    delete &component;
}

// An entry leaves the list before its target is destroyed, because goodbyes may append to the list
// and move its storage. The index then stays, as the next entry has slid into its place. With dues
// 5, 9 and 5 at second 6, the first goes, the second is stepped over and the third goes. An entry
// whose target is gone is dropped whatever its due time.
void SceneTree::DestroyDue() {
    // Goodbyes may doom more.
    for (size_t i = 0; i < doomed.size();) {
        if (doomed[i].target && doomed[i].due > Time::SinceStart()) {
            ++i;
            continue;
        }
        Entity* entity = doomed[i].target.Get();
        doomed.erase(doomed.begin() + i);
        if (auto* object = dynamic_cast<SceneObject*>(entity))
            DestroyNow(*object);
        else if (entity)
            DestroyNow(*static_cast<Component*>(entity));
    }
}

void SceneTree::SwitchScene() {
    SceneDefinitions& definitions = Definitions();
    if (!definitions.next) return;
    // The wish is taken out first, so a Load called by a goodbye or by the builder is kept for the
    // next switch.
    std::string name = std::move(*definitions.next);
    definitions.next.reset();
    // A goodbye may take another root with it, or give it shelter below a kept one.
    for (Ref<SceneObject> root : Scene::Roots())
        if (root && !root->Root().m_survivesLoad) DestroyNow(*root);
    // Set after the goodbyes, which still read the old name from Current, and before the builder,
    // which reads the new one.
    definitions.current = name;
    try {
        // Load has checked the name. If the builder throws, what it made so far stays and the
        // failure is reported.
        definitions.builders.at(name)();
    } catch (...) {
        ReportFailure(("the build-up of scene " + name).c_str(), nullptr);
    }
}

// Takes kept roots too, unlike SwitchScene. The definitions stay, so scenes can be loaded again
// afterwards.
void SceneTree::DestroyAll() {
    // Goodbyes may make new objects, and two services that ask for each other in theirs would do so for ever.
    constexpr int MOST_ROUNDS = 100;
    for (int round = 0; round < MOST_ROUNDS && !roots.empty(); ++round)
        for (Ref<SceneObject> root : Scene::Roots())
            if (root) DestroyNow(*root);
    if (!roots.empty()) Log::Error("{} is made again whenever it is destroyed", roots.front()->Name());
    while (!roots.empty()) Delete(roots.front());
    // Goodbyes may have asked for more destruction or another scene, and neither wish may outlive
    // the tree.
    doomed.clear();
    Definitions().next.reset();
    Definitions().current.clear();
}

namespace Scene {

SceneObject& Create(std::string name, Ref<SceneObject> parent) {
    if (parent && parent->IsTemplate()) throw Error("A live object can't be made in the template " + parent->Path());
    return *SceneTree::Make(std::move(name), parent.Get(), false);
}

SceneObject& CreateTemplate(std::string name, Ref<SceneObject> parent) {
    return *SceneTree::Make(std::move(name), parent.Get(), true);
}

// A live object is ignored here; Destroy is the way for those.
void DeleteTemplate(SceneObject& root) {
    if (root.IsTemplate()) SceneTree::Delete(&root);
}

// The new parent decides what the copy is: a template copied to the root or below a live object
// becomes live, and below a template it stays one.
SceneObject& Copy(const SceneObject& original, Ref<SceneObject> parent) {
    return SceneCopier::Copy(original, parent.Get(), parent && parent->IsTemplate());
}

SceneObject& CopyOnly(const SceneObject& original, const Wanted& isWanted) {
    return SceneCopier::Copy(original, nullptr, false, isWanted);
}

static bool MayDestroy(const SceneObject& object) {
    if (object.IsTemplate()) Log::Error("{} is a template, which only its maker destroys", object.Path());
    return !object.IsTemplate();
}

// Due is an absolute time, so with no delay the next DestroyDue takes it.
void Destroy(Ref<SceneObject> object, float delay) {
    if (object && MayDestroy(*object)) SceneTree::doomed.push_back({object, Time::SinceStart() + delay});
}

// A due time of 0 has already passed, so the component goes at the next DestroyDue.
void Destroy(Ref<Component> component) {
    if (component && MayDestroy(component->Object())) SceneTree::doomed.push_back({component, 0});
}

// The first that `pick` gives for an active object, depth first.
template <class Pick>
static SceneObject* FindActive(SceneObject& object, const Pick& pick) {
    // Nothing below an inactive object is active, so the whole branch can be skipped.
    if (!object.IsActive()) return nullptr;
    if (SceneObject* picked = pick(object)) return picked;
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (SceneObject* found = FindActive(object.Child(i), pick)) return found;
    return nullptr;
}

template <class Pick>
static SceneObject* FindActive(const Pick& pick) {
    for (SceneObject* root : SceneTree::roots)
        if (SceneObject* found = FindActive(*root, pick)) return found;
    return nullptr;
}

// Many objects have the name with which a path begins, so each is tried.
Ref<SceneObject> Find(std::string_view name) {
    // "UI Root/Window" has its slash at 7: objects named "UI Root" are looked for, and each is
    // asked for its child "Window". Without a slash, the whole text is the name.
    size_t slash = name.find('/');
    return FindActive([&](SceneObject& object) -> SceneObject* {
        if (object.Name() != name.substr(0, slash)) return nullptr;
        Ref<SceneObject> end = slash == name.npos ? Ref<SceneObject>(object) : object.FindChild(name.substr(slash + 1));
        // FindChild also gives inactive children. Returning none here lets the search go on to the
        // next object of that name.
        return end && end->IsActive() ? end.Get() : nullptr;
    });
}

Ref<SceneObject> FindTagged(std::string_view tag) {
    return FindActive([tag](SceneObject& object) { return object.Tag() == tag ? &object : nullptr; });
}

// Gives a copy, so callers may create and destroy roots while they walk it.
std::vector<Ref<SceneObject>> Roots() {
    return {SceneTree::roots.begin(), SceneTree::roots.end()};
}

void Define(const std::string& scene, std::function<void()> build) {
    Definitions().builders[scene] = std::move(build);
}

// An unknown name fails here, at the caller, rather than at the switch. The last Load before the
// switch wins, and naming the current scene builds it anew.
void Load(const std::string& scene) {
    if (!Definitions().builders.contains(scene)) throw Error("There is no scene " + scene);
    Definitions().next = scene;
}

const std::string& Current() {
    return Definitions().current;
}

void KeepOnLoad(SceneObject& object) {
    // SwitchScene asks just the topmost object whether it survives.
    SceneTree::Keep(object.Root());
}

}  // namespace Scene

namespace Layers {

// A name's position is its number.
static std::vector<std::string>& Names() {
    static std::vector<std::string> names{"Default"};
    return names;
}

// Replaces the whole list, "Default" included, so numbers and masks handed out earlier could then
// mean other layers.
void Number(std::initializer_list<std::string_view> names) {
    Names().assign(names.begin(), names.end());
}

int Index(std::string_view name) {
    auto& names = Names();
    auto found = std::ranges::find(names, name);
    if (found != names.end()) return int(found - names.begin());
    // A mask has 32 bits, so 31 is the highest number that Mask can shift by.
    if (names.size() == 32) throw Error("There are only 32 layers: no room for " + std::string(name));
    names.emplace_back(name);
    return int(names.size()) - 1;
}

// The cast makes a negative number huge, so one comparison covers both ends. Don't hold the
// reference while layers are added: the list may move its strings.
const std::string& Name(int layer) {
    static const std::string none;
    return size_t(layer) < Names().size() ? Names()[size_t(layer)] : none;
}

// Layers 0 and 3 give 1 + 8 = 9, and no names give 0. A name not seen before is numbered by this
// call.
uint32_t Mask(std::initializer_list<std::string_view> names) {
    uint32_t mask = 0;
    for (std::string_view name : names) mask |= 1u << Index(name);
    return mask;
}

}  // namespace Layers
