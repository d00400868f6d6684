/*
 * Builds a tree of scene objects from a JSON template in two passes. The first creates the objects
 * and components, copies included templates and queues each component with the node that describes
 * it. The second fills in the fields, when every object that a path may name exists. Mistakes are
 * gathered with their places instead of ending the work, and a tree with faults isn't returned.
 * Gaps, such as an asset that can't be loaded, are noted apart and don't hold the tree back.
 */
#include "platform/template/template_reader.h"

#include "platform/template/style_sheet.h"
#include "platform/template/templates.h"
#include "platform/ui/pin.h"

REFLECT(UnknownComponent, Component)

SceneObject* TemplateReader::Read(std::string_view text) {
    JsonNode node;
    try {
        node = JsonNode::Parse(text);
    } catch (const JsonSyntaxError& error) {
        Fault(error.place, "{}", error.what());
        return nullptr;
    }
    // The root is built below a holder, so that an included template is copied as a template there too.
    SceneObject& holder = Scene::CreateTemplate("");
    m_root = Build(node, &holder);
    // The fillings point into the local node and at objects of the tree, so they must be worked
    // off before either goes. None may run before Build is done, as a field can name an object
    // that stands further down in the text.
    for (const Filling& filling : m_fillings) Fill(filling);
    for (const Filling& filling : m_fillings) FindMissingSprites(filling);
    if (m_root) Pin::PlaceAll(*m_root);
    // While sketching, faults count as gaps, so a tree with mistakes is still returned. Without a
    // root they stay faults and the result is null.
    if (s_isSketching && m_root) std::ranges::move(std::exchange(m_faults, {}), std::back_inserter(m_gaps));
    // No faults means that there is a root, as Build returns null only after Expect has reported
    // why. The root must leave the holder before the holder is deleted.
    if (m_faults.empty()) m_root->SetParent(nullptr, false);
    Scene::DeleteTemplate(holder);
    return m_faults.empty() ? m_root : nullptr;
}

std::string TemplateReader::Text(std::vector<Remark> remarks) const {
    // Remarks come in the order of the passes, not of the text, so they are sorted by line and
    // column. The sort is stable: two remarks on one place keep their order. The list is a copy,
    // and the caller's stays as it was.
    std::ranges::stable_sort(remarks, {},
                             [](const Remark& remark) { return std::pair(remark.place.line, remark.place.column); });
    std::string text;
    for (const Remark& remark : remarks)
        text += fmt::format("\n{}:{}:{}: {}", m_file, remark.place.line, remark.place.column, remark.text);
    return text;
}

SceneObject* TemplateReader::Build(const JsonNode& node, SceneObject* parent) {
    if (!Expect(node, JsonNode::Kind::Object, "an object with a name")) return nullptr;
    const JsonNode* included = node.Find("template");
    SceneObject* object = included ? Include(*included, parent) : nullptr;
    // An included template can bring its own name, and repeated objects are named by their number,
    // so only a plain object needs one.
    if (!included && !node.Find("name") && !node.Find("repeat")) Fault(node.place, "this object has no name");
    bool isIncluded = object != nullptr;
    // A failed include still gets an empty object, so that the rest of its description is checked
    // and reported in the same run.
    if (!object) object = &Scene::CreateTemplate("", parent);
    Describe(*object, node, isIncluded);
    return object;
}

// Its objects and components.
static size_t CountParts(const SceneObject& tree) {
    // An object with two components and one bare child counts 1 + 2 + 1 = 4.
    size_t count = 1 + tree.ComponentCount();
    for (size_t i = 0; i < tree.ChildCount(); ++i) count += CountParts(tree.Child(i));
    return count;
}

SceneObject* TemplateReader::Include(const JsonNode& name, SceneObject* parent) {
    // A few short texts that each include the next several times would fill all memory.
    constexpr size_t MOST_INCLUDED_PARTS = 30'000;
    // Once the limit is passed, later includes end here silently, since the one that passed it has
    // been reported.
    if (!Expect(name, JsonNode::Kind::Text, "a template's name") || m_includedParts > MOST_INCLUDED_PARTS)
        return nullptr;
    const SceneObject* included = Templates::Get(name.text);
    if (!included) {
        Fault(name.place, "the template {} can't be used", name.text);
        return nullptr;
    }
    // Counted over all includes of this reader and before the copy is made, so the copy that would
    // pass the limit never takes memory. With 29,990 parts so far, a template of 20 is refused.
    m_includedParts += CountParts(*included);
    if (m_includedParts <= MOST_INCLUDED_PARTS) return &Scene::Copy(*included, parent);
    Fault(name.place, "with {} it includes more than {} objects and components", name.text, MOST_INCLUDED_PARTS);
    return nullptr;
}

// What names no layer of its own takes its parent's.
static void InheritLayer(SceneObject& object, int layer) {
    // Layer 0 counts as not named. Below a parent on layer 3, an included root on 0 moves to 3;
    // its child on 5 stays there and hands 5 on to its own children.
    if (object.Layer() == 0) object.SetLayer(layer);
    for (Ref<SceneObject> child : object.Children()) InheritLayer(*child, object.Layer());
}

void TemplateReader::Describe(SceneObject& object, const JsonNode& node, bool isIncluded) {
    if (!Expect(node, JsonNode::Kind::Object, "an object's description")) return;
    // The layer first, as children take it over.
    if (const JsonNode* layer = node.Find("layer"); layer && Expect(*layer, JsonNode::Kind::Text, "a layer's name")) {
        try {
            object.SetLayer(Layers::Index(layer->text));
        } catch (const Error& error) {
            Fault(layer->place, "{}", error.what());
        }
    }
    // The copy brings the layers of its own template and knows nothing of the new parent's. There
    // is a parent even for the root, which Read builds below the holder.
    if (isIncluded) InheritLayer(object, object.Parent()->Layer());
    // Styles come before the node's own members, so that those are applied later and have the last
    // word.
    if (const JsonNode* styles = node.Find("style")) AddStyles(object, *styles);

    // Members that are handled outside the loop, such as components and children, pass through it
    // untouched.
    for (const JsonNode& item : node.items) {
        const std::string& name = item.name;
        if (name == "name") {
            if (Expect(item, JsonNode::Kind::Text, "a text")) object.SetName(item.text);
        } else if (name == "position") {
            glm::vec3 position{0};
            // Two numbers are enough. The third then comes from the fresh vector and not from the
            // object: [10, 20] gives (10, 20, 0), even when an included object had another depth.
            // For a scale the third stays 1.
            if (SetNumbers({&position.x, 3}, 2, item)) object.SetLocalPosition(position);
        } else if (name == "rotation") {
            glm::vec3 degrees{0};
            if (item.IsNumber())  // the usual turn of flat things
                object.SetLocalEuler({0, 0, float(item.ToNumber())});
            else if (SetNumbers({&degrees.x, 3}, 3, item))
                object.SetLocalEuler(degrees);
        } else if (name == "scale") {
            glm::vec3 scale{1};
            if (item.IsNumber())
                object.SetLocalScale(glm::vec3(float(item.ToNumber())));
            else if (SetNumbers({&scale.x, 3}, 2, item))
                object.SetLocalScale(scale);
        } else if (name == "tag") {
            if (Expect(item, JsonNode::Kind::Text, "a text")) object.SetTag(item.text);
        } else if (name == "active") {
            if (Expect(item, JsonNode::Kind::Bool, "true or false")) object.SetActive(item.boolean);
        }
    }
    if (const JsonNode* list = node.Find("components");
        list && Expect(*list, JsonNode::Kind::List, "a list of components"))
        AddComponents(object, *list);
    AddShorthands(object, node);
    if (const JsonNode* list = node.Find("children"); list && Expect(*list, JsonNode::Kind::List, "a list of objects"))
        for (const JsonNode& child : list->items) AddChildren(object, child);
    // Without the included template, which was reported, there is nothing to change.
    const JsonNode* changes = node.Find("change");
    // By now the node's own children have been added too, so the paths are looked up in the
    // finished object.
    if (changes && Expect(*changes, JsonNode::Kind::Object, "paths with what changes there") &&
        (isIncluded || !node.Find("template")))
        Change(object, *changes);
}

// One child, or as many as it asks for, numbered from 0 and each a step further.
void TemplateReader::AddChildren(SceneObject& object, const JsonNode& node) {
    // The count belongs to the reader, not to one list, so nested repeats add up. With 50 rows of
    // 50 cells each row counts 51, and the limit is passed in the 40th row.
    constexpr int MOST_REPEATED = 2000;
    const JsonNode *repeat = node.Find("repeat"), *stepNode = node.Find("step");
    if (!repeat) return void(Build(node, &object));
    if (!Expect(*repeat, JsonNode::Kind::Integer, "a whole number")) return;
    glm::vec3 step{0};
    if (stepNode) SetNumbers({&step.x, 3}, 2, *stepNode);
    // Stops at any fault, also an earlier one, so that a mistake in the node isn't reported again
    // for each copy. A count of zero or less makes no children.
    for (int i = 0; i < repeat->integer && m_faults.empty(); ++i) {
        if (++m_repeated > MOST_REPEATED)
            return Fault(repeat->place, "more than {} objects are repeated", MOST_REPEATED);
        // Can't be null: Build refuses only what is no object, and a node with a repeat member is
        // one.
        SceneObject& child = *Build(node, &object);
        // The name slot gives slot0, slot1 and so on; without a name in the node the number stands
        // alone, even for an included template. A step of [0, 40] moves slot2 by 80 from the
        // written position.
        child.SetName((node.Find("name") ? child.Name() : "") + std::to_string(i));
        child.SetLocalPosition(child.LocalPosition() + step * float(i));
    }
}

void TemplateReader::AddComponents(SceneObject& object, const JsonNode& list) {
    // An included object has components already: an entry changes the one of its class, and a second entry of the
    // same class the next one.
    std::vector<Component*> present;
    // Taken before the loop adds anything, so two entries of one class on an empty object make two
    // components instead of changing the first one twice.
    for (size_t i = 0; i < object.ComponentCount(); ++i) present.push_back(&object.ComponentAt(i));
    for (const JsonNode& node : list.items) {
        if (!Expect(node, JsonNode::Kind::Object, "a component with its type")) continue;
        const JsonNode* type = node.Find("type");
        if (!type) {
            Fault(node.place, "this component has no type");
            continue;
        }
        if (!Expect(*type, JsonNode::Kind::Text, "a component's class")) continue;
        // While sketching, a class that isn't registered is no fault. All such entries of an
        // object share one UnknownComponent, and their fields are not read.
        if (s_isSketching && !ClassInfo::Find(type->text)) {
            object.GetOrAdd<UnknownComponent>();
            continue;
        }
        const ClassInfo* info = FindClass(type->text, *type);
        if (!info) continue;
        if (!info->create) {
            Fault(type->place, "{} is only a base of other components", info->name);
            continue;
        }
        // The class must be the very same one: a component of a derived class isn't changed by an
        // entry for its base.
        auto known = std::ranges::find_if(present, [&](Component* component) { return &component->Class() == info; });
        Component* component = known != present.end() ? *known : &object.Add(*info);
        // Each component is used up by one entry, which is what leads a second entry to the next
        // one.
        if (known != present.end()) present.erase(known);
        // Only queued, as its fields may name objects that aren't built yet. The component itself
        // exists from here on, so paths to it can be found whatever the order of filling.
        m_fillings.push_back({&object, component, &node});
    }
}

void TemplateReader::Change(SceneObject& object, const JsonNode& changes) {
    for (const JsonNode& change : changes.items) {
        Ref<SceneObject> child = object.FindChild(change.name);
        // The value is an ordinary description, so a change can set, add or nest whatever Describe
        // knows. It passes false because nothing was copied here that would still need its
        // parent's layer.
        if (child)
            Describe(*child, change, false);
        else
            Fault(change.namePlace, "there is no {} in the included template", change.name);
    }
}

void TemplateReader::Fill(const Filling& filling) {
    // Context for the lookups further down: paths that begin with a dot start at m_self, and
    // FindComponent compares with m_filled. Both must be set before any field is read.
    m_self = filling.object;
    m_filled = filling.component;
    if (!m_filled) return FillShorthand(*filling.object, *filling.node);
    const ClassInfo& info = filling.component->Class();
    for (const JsonNode& item : filling.node->items) {
        if (item.name == "type") continue;
        const FieldInfo* field = info.FindField(item.name);
        // Fields can be written without their prefix: follow reaches m_follow. An exact match goes
        // first.
        if (!field) field = info.FindField("m_" + item.name);
        // A field of the class goes before the built-in switch, so a component with a field named
        // enabled gets that one set.
        if (field)
            Set(field->type(), reinterpret_cast<char*>(filling.component) + field->offset, item);
        else if (item.name != "enabled")
            Fault(item.namePlace, "{} has no field {}", info.name, item.name);
        else if (Expect(item, JsonNode::Kind::Bool, "true or false"))
            filling.component->SetEnabled(item.boolean);
    }
}

// Writes a value into raw memory by the field's type, so the pointer must lead to storage of just
// that type. Lists and records come back here for each of their parts. A single value of the wrong
// kind is reported and leaves the field as it was.
void TemplateReader::Set(const TypeInfo& type, void* field, const JsonNode& node) {
    using Kind = JsonNode::Kind;
    switch (type.kind) {
        case TypeKind::Bool:
            if (Expect(node, Kind::Bool, "true or false")) *static_cast<bool*>(field) = node.boolean;
            return;
        case TypeKind::Integer:
            SetInteger(type, field, node);
            return;
        case TypeKind::Float:
            // Whole numbers are welcome too. Expect is reached only with something that is no
            // number, and is there for its report.
            if (node.IsNumber() || Expect(node, Kind::Number, "a number"))
                *static_cast<float*>(field) = float(node.ToNumber());
            return;
        case TypeKind::Double:
            if (node.IsNumber() || Expect(node, Kind::Number, "a number"))
                *static_cast<double*>(field) = node.ToNumber();
            return;
        case TypeKind::String:
            if (Expect(node, Kind::Text, "a text")) *static_cast<std::string*>(field) = node.text;
            return;
        case TypeKind::Vec2:
            SetNumbers({static_cast<float*>(field), 2}, 2, node);
            return;
        case TypeKind::Vec3:
            SetNumbers({static_cast<float*>(field), 3}, 3, node);
            return;
        case TypeKind::Vec4:
            SetNumbers({static_cast<float*>(field), 4}, 4, node);
            return;
        case TypeKind::Rect:
            SetNumbers({static_cast<float*>(field), 4}, 4, node);
            return;
        case TypeKind::Quat: {
            glm::vec3 degrees;
            // At least three numbers are asked for, so the uninitialised degrees are read only
            // after all of them have been written.
            if (SetNumbers({&degrees.x, 3}, 3, node)) *static_cast<glm::quat*>(field) = FromEuler(degrees);
            return;
        }
        case TypeKind::Color:
            SetColor(*static_cast<Color*>(field), node);
            return;
        case TypeKind::Curve:
            SetCurve(*static_cast<Curve*>(field), node);
            return;
        case TypeKind::Enum:
            SetEnum(type, field, node);
            return;
        case TypeKind::Object:
            if (node.kind == Kind::Null)
                type.setEntity(field, nullptr);
            else if (const JsonNode* name = node.Find("template"); name && name->kind == Kind::Text) {
                // Another template itself, for code that copies it when it needs one.
                const SceneObject* other = Templates::Get(name->text);
                // The field gets the shared template and not a copy, so a change made through it
                // would reach everyone who uses that template.
                type.setEntity(field, const_cast<SceneObject*>(other));
                if (!other) Fault(name->place, "the template {} can't be used", name->text);
            } else if (Expect(node, Kind::Text, "a path to an object")) {
                type.setEntity(field, FindObject(node.text, node));
            }
            return;
        case TypeKind::Component:
            if (node.kind == Kind::Null)
                type.setEntity(field, nullptr);
            else if (Expect(node, Kind::Text, "a path to a component"))
                type.setEntity(field, FindComponent(node, type.component()));
            return;
        case TypeKind::Asset:
            if (!Expect(node, Kind::Text, "an asset's name")) return;
            try {
                type.loadAsset(field, node.text);
            } catch (const std::exception& error) {
                // A gap and not a fault: the template stays usable without the asset.
                m_gaps.push_back({node.place, error.what()});
            }
            return;
        case TypeKind::List:
            if (!Expect(node, Kind::List, "a list")) return;
            type.resize(field, 0);  // what an included template had there is replaced whole
            type.resize(field, node.items.size());
            for (size_t i = 0; i < node.items.size(); ++i) Set(*type.element(), type.at(field, i), node.items[i]);
            return;
        case TypeKind::Record:
            SetRecord(type, field, node);
            return;
        case TypeKind::Callbacks:
            SetCallbacks(*static_cast<CallbackList*>(field), node);
            return;
    }
}

void TemplateReader::SetInteger(const TypeInfo& type, void* field, const JsonNode& node) {
    if (node.kind != JsonNode::Kind::Integer) {
        Fault(node.place, "{} takes a whole number, not {}", node.name.empty() ? "this" : node.name, node.KindName());
        return;
    }
    int bits = int(type.size) * 8;
    // One byte gives 0 to 255 unsigned, or -128 to 127 signed, where 65 - 8 = 57 shifts leave 127.
    // Unsigned fields of 64 bits end at the largest int64_t, since the parser holds no larger
    // whole number and 1 << 64 would be undefined.
    int64_t most = type.isSigned || bits == 64 ? int64_t(~0ull >> (65 - bits)) : (int64_t(1) << bits) - 1;
    int64_t least = type.isSigned ? -most - 1 : 0;
    if (node.integer < least || node.integer > most)
        Fault(node.place, "this number must be from {} to {}", least, most);
    else
        std::memcpy(field, &node.integer, type.size);  // the low bytes come first on every device that we run on
}

void TemplateReader::SetEnum(const TypeInfo& type, void* field, const JsonNode& node) {
    const EnumInfo& info = *type.enumeration;
    if (!Expect(node, JsonNode::Kind::Text, "one of its names")) return;
    if (const EnumEntry* entry = info.Find(node.text))
        std::memcpy(field, &entry->value, type.size);
    else
        Fault(node.place, "{} has no {}", info.name, node.text);
}

void TemplateReader::SetColor(Color& color, const JsonNode& node) {
    if (node.kind == JsonNode::Kind::List) {
        // With three numbers the colour keeps the alpha that it had. The four channels are written
        // as one run of floats from r on.
        SetNumbers({&color.r, 4}, 3, node);
        return;
    }
    if (std::optional<Color> found = StyleSheet::FindColor(node.text))
        color = *found;
    else
        Fault(node.place,
              "a colour is written as its name in the style sheet, \"#RRGGBB\", \"#RRGGBBAA\" or [red, green, blue, "
              "alpha]");
}

// Keys are [time, value], joined by straight lines, or [time, value, slope before, slope after]. A slope of null is a
// step: the value holds until the next key.
void TemplateReader::SetCurve(Curve& curve, const JsonNode& node) {
    if (!Expect(node, JsonNode::Kind::List, "a list of keys")) return;
    std::vector<Curve::Key> keys;
    for (const JsonNode& item : node.items) {
        bool isKey = item.items.size() == 2 || item.items.size() == 4;
        float numbers[4] = {};
        for (size_t i = 0; isKey && i < item.items.size(); ++i) {
            const JsonNode& number = item.items[i];
            // Only a slope may be null; a null time or value makes the key invalid. The infinite
            // slope is how a step is stored.
            bool isStep = i >= 2 && number.kind == JsonNode::Kind::Null;
            isKey = isStep || number.IsNumber();
            numbers[i] = isStep ? std::numeric_limits<float>::infinity() : float(number.ToNumber());
        }
        if (!isKey) {
            Fault(item.place, "a key is written as [time, value] or [time, value, slope before, slope after]");
            return;
        }
        keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
        // Equal times pass; only a step back in time is refused.
        if (keys.size() > 1 && keys.back().time < keys[keys.size() - 2].time) {
            Fault(item.place, "the keys must be in the order of their times");
            return;
        }
    }
    // Every item has become one key, so both lists share their index. Only keys of two numbers get
    // the slope of the line: [0, 0] and [2, 10] give 5 on both sides of that stretch. Slopes that
    // were written out stay, also where the neighbour is a short key.
    for (size_t i = 1; i < keys.size(); ++i) {
        float slope = Curve::Linear(keys[i - 1].time, keys[i - 1].value, keys[i].time, keys[i].value).keys[0].outSlope;
        if (node.items[i - 1].items.size() == 2) keys[i - 1].outSlope = slope;
        if (node.items[i].items.size() == 2) keys[i].inSlope = slope;
    }
    // Assigned at the very end, so a faulty list leaves the old curve whole.
    curve.keys = std::move(keys);
}

void TemplateReader::SetRecord(const TypeInfo& type, void* record, const JsonNode& node) {
    if (!Expect(node, JsonNode::Kind::Object, "an object with its fields")) return;
    // Fields that the text doesn't mention keep their values, so an included template's record can
    // be changed in part. Names work with and without m_, as they do for components.
    for (const JsonNode& item : node.items) {
        auto fields = type.fields();
        auto field = std::ranges::find_if(fields, [&](const FieldInfo& info) {
            std::string_view name = info.name;
            return name == item.name || (name.starts_with("m_") && name.substr(2) == item.name);
        });
        if (field != fields.end())
            Set(field->type(), static_cast<char*>(record) + field->offset, item);
        else
            Fault(item.namePlace, "there is no field {} here", item.name);
    }
}

void TemplateReader::SetCallbacks(CallbackList& callbacks, const JsonNode& node) {
    // Handlers from an included template are replaced, not added to. While sketching the list then
    // stays empty.
    callbacks.Clear();
    if (s_isSketching) return;
    if (node.kind == JsonNode::Kind::Object || node.kind == JsonNode::Kind::Text) return AddHandler(callbacks, node);
    if (Expect(node, JsonNode::Kind::List, "a list of handlers"))
        for (const JsonNode& handler : node.items) AddHandler(callbacks, handler);
}

void TemplateReader::AddHandler(CallbackList& callbacks, const JsonNode& handler) {
    const JsonNode* call = handler.kind == JsonNode::Kind::Text ? &handler : handler.Find("call");
    const JsonNode *target = handler.Find("target"), *arguments = handler.Find("arguments");
    // Counts the known members that are there. If the node has more, one of them is misspelt or
    // unknown: call together with targt counts 1 against 2 items and is refused. A handler that is
    // a plain text has neither members nor items.
    size_t members = (call != &handler) + (target != nullptr) + (arguments != nullptr);
    if (!call || call->kind != JsonNode::Kind::Text || (target && target->kind != JsonNode::Kind::Text) ||
        (arguments && arguments->kind != JsonNode::Kind::List) || handler.items.size() != members)
        return Fault(handler.place,
                     "a handler is written as {{\"target\": path, \"call\": operation, \"arguments\": [...]}}");
    // Without a target the operation is looked for on the root. The made-up node carries the place
    // of the call, so that a fault still points into the text.
    JsonNode root{.kind = JsonNode::Kind::Text, .place = call->place, .text = "/"};
    Component* component = FindComponent(target ? *target : root, Component::StaticClass(), call->text);
    if (!component) return;
    std::vector<Value> values;
    if (arguments)
        for (const JsonNode& argument : arguments->items) values.push_back(ReadArgument(argument));
    callbacks.Add(component, call->text, std::move(values));
}

Value TemplateReader::ReadArgument(const JsonNode& node) {
    switch (node.kind) {
        case JsonNode::Kind::Null:
            return {};
        case JsonNode::Kind::Bool:
            return node.boolean;
        case JsonNode::Kind::Integer:
            return node.integer;
        case JsonNode::Kind::Number:
            return node.number;
        case JsonNode::Kind::Text:
            return node.text;
        default:
            break;
    }
    // References are objects with a single member. A component path without a class gives the
    // first component on that object.
    if (node.items.size() == 1 && node.items[0].kind == JsonNode::Kind::Text) {
        const JsonNode& item = node.items[0];
        if (item.name == "object") return FindObject(item.text, item);
        if (item.name == "component") return FindComponent(item, Component::StaticClass());
    }
    Fault(node.place, "an argument is a plain value, {{\"object\": path}} or {{\"component\": \"path:Class\"}}");
    return {};
}

bool TemplateReader::SetNumbers(std::span<float> numbers, size_t least, const JsonNode& node) {
    // All or nothing: the numbers are checked before the first is written. When fewer come than
    // there is room for, the rest keep what the caller put there, so callers that allow this must
    // fill them beforehand.
    bool fits = node.kind == JsonNode::Kind::List && node.items.size() >= least &&
                node.items.size() <= numbers.size() && std::ranges::all_of(node.items, &JsonNode::IsNumber);
    if (!fits) {
        Fault(node.place, "{} takes a list of {} numbers", node.name.empty() ? "this" : node.name, numbers.size());
        return false;
    }
    for (size_t i = 0; i < node.items.size(); ++i) numbers[i] = float(node.items[i].ToNumber());
    return true;
}

SceneObject* TemplateReader::FindObject(std::string_view path, const JsonNode& node) {
    SceneObject* object = nullptr;
    // A lone slash is the root, a dot the object being filled, and ./ leads to something below
    // that object. Any other path starts at the root, whichever object it is written on.
    if (path == "/")
        object = m_root;
    else if (path == ".")
        object = m_self;
    else if (path.starts_with("./"))
        object = m_self->FindChild(path.substr(2)).Get();
    else if (m_root)
        object = m_root->FindChild(path).Get();
    if (!object) Fault(node.place, "there is no object {} in this template", path);
    return object;
}

Component* TemplateReader::FindComponent(const JsonNode& node, const ClassInfo& wanted, std::string_view method) {
    // The class stands behind the last colon: panel/ok:Button is a Button on panel/ok. Without a
    // colon the whole text is the path and the wanted class alone decides.
    size_t colon = node.text.rfind(':');
    const ClassInfo* info = colon == std::string::npos ? &wanted : FindClass(node.text.substr(colon + 1), node);
    if (!info) return nullptr;
    std::string_view path = std::string_view(node.text).substr(0, colon);
    SceneObject* object = FindObject(path, node);
    if (!object) return nullptr;
    // A button's own OnClick is what runs its handlers.
    auto callsItself = [&](const Component& component) { return method == "OnClick" && &component == m_filled; };
    // The first match in the object's order wins. It must be of the class in the text and also of
    // the one that the field takes, so a mismatch is reported instead of stored. When an operation
    // is asked for, components without it are passed over.
    for (size_t i = 0; i < object->ComponentCount(); ++i)
        if (Component* component = &object->ComponentAt(i);
            component->Class().IsA(*info) && component->Class().IsA(wanted) && !callsItself(*component) &&
            (method.empty() || component->Class().FindMethod(method)))
            return component;
    if (method.empty())
        Fault(node.place, "there is no {} on {}", info == &Component::StaticClass() ? "component" : info->name, path);
    else
        Fault(node.place, "there is no component with an operation {} on {}", method, node.text);
    return nullptr;
}

const ClassInfo* TemplateReader::FindClass(std::string_view name, const JsonNode& node) {
    const ClassInfo* info = ClassInfo::Find(name);
    if (!info) Fault(node.place, "there is no component class {}", name);
    return info;
}

bool TemplateReader::Expect(const JsonNode& node, JsonNode::Kind kind, const char* wanted) {
    // Exact: an Integer doesn't pass as a Number, so callers that take both ask IsNumber first. A
    // false has already been reported, and callers just leave.
    if (node.kind == kind) return true;
    Fault(node.place, "{} takes {}, not {}", node.name.empty() ? "this" : node.name, wanted, node.KindName());
    return false;
}
