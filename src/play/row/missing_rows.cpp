/*
 * Walks through the entries of SCENE and GAMEMODE and collects a line of text for each gap in what
 * is registered for them. RowCheck has one Check for scenes and one for modes, and the latter goes
 * on into the mode's row if there is one. Names of classes and cameras are looked up but nothing
 * is created from them. An empty result means that these checks found no gap.
 */
#include "play/row/missing_rows.h"

#include "app/scene_list.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "platform/template/templates.h"
#include "play/row/mode_row.h"

namespace {

// The list takes its type from the value and isn't deduced, which lets callers write plain braces.
bool IsOneOf(auto value, std::initializer_list<decltype(value)> values) {
    return std::ranges::find(values, value) != values.end();
}

class RowCheck {
public:
    void Check(SCENE scene) {
        if (IsOneOf(scene, {SCENE::NONE, SCENE::LOGO, SCENE::SERVER_SELECT})) return;  // nothing is built there
        std::string name = "SCENE::" + EnumName(scene);
        if (const SceneEntry* entry = SceneEntry::Find(scene))
            CheckClass(entry->controller, name + " in src/app/scene_list.cpp");
        else
            Tell("{} has no line in src/app/scene_list.cpp", name);
    }

    void Check(GAMEMODE mode) {
        using enum GAMEMODE;
        if (IsOneOf(mode, {NONE, QUIZ_SURVIVAL})) return;  // the quiz event has no rooms
        std::string name = "GAMEMODE::" + EnumName(mode);
        // This doesn't return, so a mode that lacks both its type and its row gets two lines.
        if (CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::NONE)
            Tell("{} has no line in src/core/rules/custom_function_modes.cpp", name);
        // Find makes the row if it hasn't been used yet, so this check also runs the makers of the
        // registered modes.
        if (const ModeRow* row = ModeRow::Find(mode))
            Check(*row, "The ModeRow of " + name);
        else if (!IsOneOf(mode, {TALKROOM, ROOM_PUNCHING}) && !CustomFunction::IsLabMode(mode))  // no launch, no row
            Tell("{} has no ModeRow. A file of its own folder registers it: see src/play/README.md", name);
    }

    std::vector<std::string> missing;

private:
    void Check(const ModeRow& row, const std::string& name) {
        if (row.launch.scene == SCENE::NONE) Tell("{} has no launch.scene", name);
        // These names are optional, and null means that the row does without.
        for (const char* part : {row.launch.avatars, row.buildUp.loop, row.buildUp.board})
            if (part) CheckClass(part, name);
        if (const char* camera = row.buildUp.camera; camera && !Templates::Has(camera))
            Tell("{0} names the camera {1}, but there is no builtin/{1}.json", name, camera);
    }
    void CheckClass(const char* named, const std::string& by) {
        // Only the name's existence is checked. Whether the class has the right base shows when
        // AddNamed uses it.
        if (!ClassInfo::Find(named))
            Tell("{} names the class {}, but no header has it as a COMPONENT and no .cpp file as a REFLECT", by, named);
    }
    template <class... Args>
    void Tell(fmt::format_string<Args...> format, Args&&... args) {
        missing.push_back(fmt::format(format, std::forward<Args>(args)...));
    }
};

}  // namespace

std::vector<std::string> MissingRows() {
    RowCheck check;
    // Going by the enum's own entries means that a new scene or mode is checked without a change
    // here.
    for (const EnumEntry& scene : EnumInfoOf(SCENE{}).entries) check.Check(SCENE(scene.value));
    for (const EnumEntry& mode : EnumInfoOf(GAMEMODE{}).entries) check.Check(GAMEMODE(mode.value));
    return check.missing;
}
