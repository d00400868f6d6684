/*
 * Collects the getters that classes hand in at program start and turns them into a lookup by name
 * on demand. Find and All both go through ClassesByName, which first works off whatever is
 * pending, so a class that registers later is found as well. Lookups of fields and methods climb
 * from a class through its bases.
 */
#include "platform/scene/reflect.h"

#include "platform/scene/log.h"

namespace {

using ClassGetter = const ClassInfo& (*)();

std::vector<ClassGetter>& PendingClasses() {
    // As a static inside a function, the vector exists as soon as the first registration needs it,
    // whichever file's static objects are set up first.
    static std::vector<ClassGetter> pending;
    return pending;
}

// Classes register while the program starts, in no order; their tables are made at the first question.
const std::unordered_map<std::string_view, const ClassInfo*>& ClassesByName() {
    static std::unordered_map<std::string_view, const ClassInfo*> classes;
    auto& pending = PendingClasses();
    while (!pending.empty()) {
        ClassGetter get = pending.back();
        pending.pop_back();
        const ClassInfo& info = get();
        // Of two classes with one name, the first to get here stays. The key is a view of
        // info.name, so that text must live as long as the map.
        if (!classes.emplace(info.name, &info).second) Log::Error("Two component classes are named {}", info.name);
    }
    return classes;
}

}  // namespace

detail::ClassRegistration::ClassRegistration(const ClassInfo& (*info)()) {
    PendingClasses().push_back(info);
}

bool TypeInfo::HoldsEntities() const {
    // A list or a record answers for what is in it: a list of records with one Ref field gives
    // true.
    switch (kind) {
        case TypeKind::Object:
        case TypeKind::Component:
        case TypeKind::Callbacks:
            return true;
        case TypeKind::List:
            return element()->HoldsEntities();
        case TypeKind::Record:
            return std::ranges::any_of(fields(), [](const FieldInfo& field) { return field.type().HoldsEntities(); });
        default:
            return false;
    }
}

const FieldInfo* ClassInfo::FindField(std::string_view field) const {
    // The class itself comes before its bases, so its field hides a base's field of the same name.
    for (const ClassInfo* info = this; info; info = info->base)
        for (const FieldInfo& entry : info->fields)
            if (field == entry.name) return &entry;
    return nullptr;
}

const MethodInfo* ClassInfo::FindMethod(std::string_view method) const {
    for (const ClassInfo* info = this; info; info = info->base)
        for (const MethodInfo& entry : info->methods)
            if (method == entry.name) return &entry;
    return nullptr;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    auto& classes = ClassesByName();
    auto found = classes.find(name);
    return found == classes.end() ? nullptr : found->second;
}

std::vector<const ClassInfo*> ClassInfo::All() {
    std::vector<const ClassInfo*> all;
    for (auto& [name, info] : ClassesByName()) all.push_back(info);
    // The hash map has no useful order of its own; sorting by name makes the result predictable.
    std::ranges::sort(all, {}, [](const ClassInfo* info) { return std::string_view(info->name); });
    return all;
}
