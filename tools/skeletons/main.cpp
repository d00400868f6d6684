#include <fmt/format.h>

#include <cctype>
#include <fstream>

#include "figures/skeleton.h"

// Writes each body's skeleton as a template. What all have besides their bones stands in "BIP/Part_Body".
namespace {

// The arms hang, so that a body whose clip hasn't come looks at ease. No bone is turned about more than one axis.
glm::vec3 AnglesOf(const Bones::Bone& bone) {
    constexpr float HANGING = 75;
    if (bone.name.ends_with("UpperArm")) return {0, 0, bone.place.x < 0 ? HANGING : -HANGING};
    return glm::degrees(glm::eulerAngles(bone.LocalTurn()));
}

std::string ListOf(const glm::vec3& numbers) {
    return fmt::format("[{:.5f}, {:.5f}, {:.5f}]", numbers.x, numbers.y, numbers.z);
}

std::string ChildrenOf(int parent, const Physique& physique) {
    std::string text;
    for (size_t i = 0; i < Bones::All().size(); ++i) {
        const Bones::Bone& bone = Bones::All()[i];
        if (bone.parent != parent) continue;
        text += fmt::format(R"({}{{"name": "{}", "position": {}, "rotation": {}, "children": [{}]}})",
                            text.empty() ? "\n" : ",\n", bone.name, ListOf(bone.LocalPlace(physique)),
                            ListOf(AnglesOf(bone)), ChildrenOf(int(i), physique));
    }
    std::string fit = parent < 0 ? "" : Bones::FitOf(Bones::All()[size_t(parent)].name);
    if (!fit.empty())
        text += fmt::format(R"({}{{"name": "{}", "scale": {}}})", text.empty() ? "" : ",\n", fit,
                            ListOf(physique.Scaled(glm::vec3(1))));
    return text;
}

bool WriteSkeleton(const std::string& folder, const std::string& name, const Physique& physique) {
    std::ofstream file(fmt::format("{}/{}.json", folder, name));
    file << fmt::format(R"({{"template": "BIP/Part_Body", "name": "{}", )"
                        R"("components": [{{"type": "Animator", "motionScale": {}}}], "children": [{}]}})",
                        name, physique.height, ChildrenOf(-1, physique));
    return file.flush().good();
}

}  // namespace

int main(int count, char** values) {
    if (count < 3) {
        fmt::print(stderr, "usage: skeletons FOLDER BODY...\n");
        return 2;
    }
    for (int i = 2; i < count; ++i) {
        std::string body = values[i], lower = body;
        for (char& letter : lower) letter = char(std::tolower(letter));
        // Dance scenes and the others ask for different names; the same clips move both.
        for (const char* ending : {"_BIP", "_BIP_Generic"}) {
            if (WriteSkeleton(values[1], body + ending, Physique::Of(lower))) continue;
            fmt::print(stderr, "can't write {}{} into {}\n", body, ending, values[1]);
            return 1;
        }
    }
}
