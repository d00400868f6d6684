/*
 * Writes two sample figures, each into its own folder under the one given: skeleton, parts and
 * clips. A failed write doesn't stop the rest but makes the program return 1; wrong arguments
 * return 2.
 */
#include "figures/figure.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"

// Writes the generated figures as files: their skeletons, clothes and motions.
int main(int count, char** values) {
    if (count != 2) {
        Log::Error("usage: figures FOLDER");
        return 2;
    }
    FigureStyle boy, girl;
    girl.height = 0.94f;
    girl.width = 0.95f;
    girl.hasSkirt = true;
    bool isWritten = true;
    for (auto [name, style] : {std::pair("m1", &boy), std::pair("f2", &girl)}) {
        std::string folder = fmt::format("{}/{}/", values[1], name);
        isWritten &= Files::Write(folder + "skeleton.glb", Figures::Skeleton(*style));
        // The names stand in the order of Figures::PartKind, since the index is cast to it below.
        constexpr const char* parts[] = {"hair", "face", "tunic", "pants", "shoes"};
        for (size_t i = 0; i < std::size(parts); ++i)
            isWritten &= Files::Write(folder + parts[i] + ".glb", Figures::Part(*style, Figures::PartKind(i)));
        for (const char* clip : Figures::ClipNames())
            isWritten &= Files::Write(folder + clip + ".glb", Figures::Clip(*style, clip));
    }
    return isWritten ? 0 : 1;
}
