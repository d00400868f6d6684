/*
 * Reads a folder of motions and writes PNG sheets on which each motion is a strip of frames with
 * its name. Film builds one figure and uses it for all strips; DrawStrip sets up a new little
 * scene for every frame, poses the figure in it and takes a photo. Motions named on the command
 * line are drawn in that order, or all of them when none is named. A sheet takes up to ten strips
 * and is named after its first motion.
 */
#include "drawing/svg_library.h"
#include "figures/motion_book.h"
#include "figures/skeleton.h"
#include "packer/collage.h"
#include "packer/photo.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"
#include "platform/scene/log.h"

// Draws motions as strips of film, so that whoever describes one can look at it.
namespace {

// A full sheet is thus 16 * 120 = 1920 pixels wide and 10 * 170 = 1700 high.
constexpr int FRAMES = 16, FRAME_WIDTH = 120, FRAME_HEIGHT = 170, CAPTION_HEIGHT = 20, STRIPS_A_SHEET = 10;

void AddFloor(GltfWriter& scene) {
    GltfWriter::Surface floor;
    floor.material = scene.AddMaterial({"floor", "", {0.72f, 0.7f, 0.82f, 1}});
    // A patch of 1.6 by 1.2 m at height 0, where feet stand.
    floor.positions = {{-0.8f, 0, -0.6f}, {-0.8f, 0, 0.6f}, {0.8f, 0, 0.6f}, {0.8f, 0, -0.6f}};
    floor.normals.assign(4, {0, 1, 0});
    floor.uvs.assign(4, {0, 0});
    floor.corners = {0, 1, 2, 0, 2, 3};
    scene.AddMesh(scene.AddNode("floor", -1, glm::vec3(0)), {floor});
}

Image Caption(const std::string& text) {
    constexpr int WIDTH = 180;
    std::string letters = SvgLibrary::LetterPath(text, {WIDTH / 2, CAPTION_HEIGHT / 2}, 15, WIDTH);
    return SvgLibrary::Render(fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {} {}">)"
                                          R"(<path d="{}" fill="#C23"/></svg>)",
                                          WIDTH, CAPTION_HEIGHT, letters),
                              WIDTH, CAPTION_HEIGHT);
}

void DrawStrip(const FigureMotion& motion, const GltfWriter& figure, const FigureStyle& style, Image& sheet,
               int bottom) {
    // What sits has its seat at the origin.
    float floor = std::min(motion.keys[0].posture.Three(Posture::AT).y / 100, 0.f);
    Photo photo{FRAME_WIDTH, FRAME_HEIGHT};
    photo.eye = glm::vec3(2.2f, 1.8f, 4.9f);
    photo.target = glm::vec3(0, 1.05f, 0);
    photo.fieldOfView = 27;
    photo.fine = 2;
    for (int frame = 0; frame < FRAMES; ++frame) {
        GltfWriter scene;
        AddFloor(scene);
        // Starts one step in and ends on the last beat: a motion of 8 beats is shown at 0.5, 1 and
        // so on up to 8.
        float beat = motion.Beats() * float(frame + 1) / FRAMES;
        // Only the first key decides the floor, so the figure doesn't jump between frames. If it
        // starts at -45 cm, it is raised by 0.45 m to bring its feet onto the patch; a start above
        // the floor is left as it is.
        AddDancer(scene, figure, motion.Moves({style.height, style.width}, beat), {0, -floor, 0}, 0);
        Put(sheet, photo.Take(scene), frame * FRAME_WIDTH, bottom);
    }
    // Comes after the frames, which would otherwise cover it; it is wider than one frame and
    // reaches into the second.
    Put(sheet, Caption(motion.name), 0, bottom + FRAME_HEIGHT - CAPTION_HEIGHT);
}

void Film(const std::string& from, const std::string& to, std::vector<std::string> names) {
    MotionBook book(MotionBook::TextOf(from));
    FigureStyle style = Figures::StyleOf("m1");
    GltfWriter figure;
    int skin = Figures::AddSkin(figure, style);
    // Counts through the kinds of parts by number, so Shoes has to stay the last of them.
    for (int part = 0; part <= int(Figures::PartKind::Shoes); ++part)
        Figures::AddPart(figure, skin, style, Figures::PartKind(part));
    if (names.empty()) names = book.Names();
    for (size_t first = 0; first < names.size(); first += STRIPS_A_SHEET) {
        // The last sheet is only as high as it needs to be: 23 motions give sheets of 10, 10 and 3
        // strips.
        int strips = std::min(int(names.size() - first), STRIPS_A_SHEET);
        std::string file = fmt::format("{}/{}.png", to, names[first]);
        Image sheet(FRAMES * FRAME_WIDTH, strips * FRAME_HEIGHT, {0.94f, 0.94f, 0.97f, 1});
        for (int strip = 0; strip < strips; ++strip) {
            FigureMotion motion = book.Get(names[first + size_t(strip)]);
            // Heights count from the bottom of the sheet, so the first motion gets the largest one
            // and lands on top.
            DrawStrip(motion, figure, style, sheet, (strips - 1 - strip) * FRAME_HEIGHT);
            fmt::print("{} {:.2f} s, {}: {}\n", motion.name, motion.Seconds(), motion.isLooping ? "loop" : "once",
                       file);
        }
        // Written only when all its strips are done. An unknown name ends the run without this
        // sheet, but earlier ones stay.
        if (!Files::Write(file, sheet.ToPng())) throw Error("can't write " + file);
    }
}

}  // namespace

int main(int count, char** values) {
    // The program's own name counts too, so 3 means both folders and no motion names; the list
    // below is then empty and stands for all motions.
    if (count < 3) {
        Log::Error("usage: film MOTIONS FOLDER [NAME...]");
        return 2;
    }
    try {
        Film(values[1], values[2], {values + 3, values + count});
    } catch (const Error& error) {
        Log::Error("{}", error.what());
        return 1;
    }
}
