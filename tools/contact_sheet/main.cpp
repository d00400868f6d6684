/*
 * Collects pictures out of bundles and lays them out in rows on one PNG, to be looked at together.
 * PicturesOf picks the bundles by their path, decodes what looks like a picture and shrinks what
 * is too wide; SheetOf first finds a place for each and then paints them. The result goes to
 * run/sheets under the working directory, and its path is printed.
 */
#include "packer/collage.h"
#include "platform/bundle/bundle.h"
#include "platform/device/files.h"

namespace {

constexpr int SHEET_WIDTH = 1920, GAP = 8, LARGEST = 312;
constexpr Color GROUND = Color::Hex(0x8E88A3FF);  // white rims and dark things both show on it

std::vector<Image> PicturesOf(const std::string& served, const std::string& kind, const std::string& word) {
    std::vector<std::string> files = Files::ListAllFiles(served);
    std::ranges::sort(files);
    std::vector<Image> pictures;
    for (const std::string& file : files) {
        // With a slash on both sides, a folder whose name merely ends or begins with `kind` does
        // not match.
        size_t folder = file.find("/" + kind + "/");
        // The search for the word starts behind the folder's second slash, so a match in the
        // folders above does not count.
        if (folder == file.npos || file.find(word, folder + kind.size() + 2) == file.npos) continue;
        std::shared_ptr<Bundle> bundle = Bundle::FromFile(served + "/" + file);
        for (const std::string& name : bundle->AssetNames()) {
            std::vector<uint8_t> bytes = *bundle->Read(name);
            bool isPicture = !bytes.empty() && (bytes[0] == 0x89 || bytes[0] == 0xFF);  // PNG or JPEG
            if (!isPicture) continue;
            Image picture = Image::Decode(bytes, name);
            // Just the width is limited, and the height follows: 624 x 400 becomes 312 x 200.
            if (picture.width > LARGEST) picture = picture.Scaled(LARGEST, picture.height * LARGEST / picture.width);
            pictures.push_back(std::move(picture));
        }
    }
    return pictures;
}

Image SheetOf(std::span<const Image> pictures) {
    std::vector<glm::ivec2> places;  // from the upper left corner
    glm::ivec2 next(GAP);
    int bottom = 0;
    for (const Image& picture : pictures) {
        // A new row starts below the lowest picture so far. Six pictures of 312 fill a row
        // exactly: the sixth starts at 8 + 5 * 320 = 1608 and ends at 1920.
        if (next.x + picture.width > SHEET_WIDTH) next = {GAP, bottom};
        places.push_back(next);
        next.x += picture.width + GAP;
        bottom = std::max(bottom, next.y + picture.height + GAP);
    }
    // The height is known once everything has its place, which is why placing and painting are two
    // passes.
    Image sheet(SHEET_WIDTH, bottom, GROUND);
    // Places count down from the top, while Put gets the distance from the sheet's bottom to the
    // picture's.
    for (size_t i = 0; i < pictures.size(); ++i)
        Put(sheet, pictures[i], places[i].x, bottom - places[i].y - pictures[i].height);
    return sheet;
}

}  // namespace

// Puts the pictures of one folder of a packed world side by side, in the order of their names:
//   contact_sheet build/world itemicon [WORD]
int main(int count, char** values) {
    if (count != 3 && count != 4) {
        fmt::print(stderr, "usage: {} SERVED FOLDER [WORD]\n", values[0]);
        return 2;
    }
    try {
        std::string word = count == 4 ? values[3] : "", file = fmt::format("run/sheets/{}{}.png", values[2], word);
        std::vector<Image> pictures = PicturesOf(values[1], values[2], word);
        if (pictures.empty()) throw std::runtime_error("there are no such pictures");
        Files::CreateFolder("run/sheets");
        SheetOf(pictures).SavePng(file);
        fmt::print("{}\n", file);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
