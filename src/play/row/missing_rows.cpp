#include "play/row/missing_rows.h"

#include "app/scene_list.h"
#include "core/rules/custom_function_modes.h"
#include "platform/template/templates.h"
#include "play/row/mode_row.h"

namespace {

bool IsOneOf(auto value, std::initializer_list<decltype(value)> values) {
    return std::ranges::find(values, value) != values.end();
}

class RowCheck {
public:
    void CheckScene(SCENE scene) {
        if (IsOneOf(scene, {SCENE::NONE, SCENE::LOGO, SCENE::SERVER_SELECT})) return;  // nothing is built there
        const SceneEntry* entry = SceneEntry::Find(scene);
        if (!entry)
            Tell("SCENE::{} has no line in src/app/scene_list.cpp", EnumName(scene));
        else
            CheckClass(entry->controller, "SCENE::" + EnumName(scene), "src/app/scene_list.cpp");
    }

    void CheckMode(GAMEMODE mode) {
        using enum GAMEMODE;
        std::string name = "GAMEMODE::" + EnumName(mode);
        if (IsOneOf(mode, {NONE, QUIZ_SURVIVAL})) return;  // the quiz event has no rooms
        if (CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::NONE)
            Tell("{} has no line in MODE_RULES of src/core/rules/custom_function_modes.cpp", name);
        const ModeRow* row = ModeRow::Find(mode);
        if (!row) {
            // Nobody plays in these rooms, and the lab's games are built by themselves.
            if (!IsOneOf(mode, {TALKROOM, ROOM_PUNCHING}) && !CustomFunction::IsLabMode(mode))
                Tell("{} has no ModeRow. A file of its own folder registers it, as src/play/README.md says", name);
            return;
        }
        constexpr const char* ROW = "its ModeRow";
        if (row->launch.scene == SCENE::NONE) Tell("{} has no launch.scene in {}", name, ROW);
        for (const char* named : {row->launch.avatars, row->buildUp.loop, row->buildUp.board})
            if (named) CheckClass(named, name, ROW);
        if (row->buildUp.camera && !Templates::Has(row->buildUp.camera))
            Tell("{} names the camera {} in {}, and there is no builtin/{}.json", name, row->buildUp.camera, ROW,
                 row->buildUp.camera);
    }

    std::vector<std::string> missing;

private:
    void CheckClass(const char* named, const std::string& by, const char* where) {
        if (!ClassInfo::Find(named))
            Tell(
                "{} names the class {} in {}, and there is none: it needs COMPONENT in its header and REFLECT in its "
                ".cpp file",
                by, named, where);
    }
    template <class... Args>
    void Tell(fmt::format_string<Args...> format, Args&&... args) {
        missing.push_back(fmt::format(format, std::forward<Args>(args)...));
    }
};

}  // namespace

std::vector<std::string> MissingRows() {
    RowCheck check;
    for (const EnumEntry& scene : EnumInfoOf(SCENE{}).entries) check.CheckScene(SCENE(scene.value));
    for (const EnumEntry& mode : EnumInfoOf(GAMEMODE{}).entries) check.CheckMode(GAMEMODE(mode.value));
    return check.missing;
}
