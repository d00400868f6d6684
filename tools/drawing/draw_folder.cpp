/*
 * Keeps a folder of pictures in step with a folder of sprite files, redrawing a sheet only when
 * its digest no longer matches or an output is missing. DrawFolder reads the sheets, sets the
 * changed ones aside and deletes what no sheet asks for. It then runs two rounds of jobs on
 * threads: DrawLine for each line, then WriteAtlas for each sheet, which needs the pictures that
 * the first round left in it. A sheet's .made file holds its digest; it is deleted before drawing
 * and written last, so a run that breaks off leaves the sheet to be drawn again.
 */
#include "drawing/draw_folder.h"

#include <atomic>
#include <filesystem>
#include <thread>

#include "drawing/families.h"
#include "drawing/sprite_file.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"
#include "platform/ui/atlas.h"
#include "platform/video/video_clip.h"

// Of the code that draws, written by the build.
extern const char* const DrawingDigest;

namespace {

namespace fs = std::filesystem;

constexpr int PICTURE_QUALITY = 88, FILM_QUALITY = 62;

// A sprite file that is being drawn.
struct Sheet {
    std::string file, name, digest;
    Families families;
    std::vector<SpriteLine> lines;
    std::vector<Image> pictures;  // one for each line
};

// Such a line is no sprite of the atlas.
bool IsOwnFile(const SpriteLine& line) {
    return line.name.ends_with(".png") || line.name.ends_with(".jpg") || line.name.ends_with(".clip");
}

void Write(const std::string& path, std::span<const uint8_t> bytes) {
    std::error_code ignored;
    // A folder that can't be made shows up as a failed write just below, which names the path.
    fs::create_directories(fs::path(path).parent_path(), ignored);
    if (!Files::Write(path, bytes)) throw Error("can't write " + path);
}

// A missing folder gives an empty list, as `drawn` does on a first run. Directory order is
// unspecified, so sorting keeps the order of work and of messages the same from run to run.
std::vector<fs::path> FilesBelow(const std::string& folder) {
    std::vector<fs::path> files;
    std::error_code ignored;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, ignored))
        if (entry.is_regular_file()) files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

Sheet ReadSheet(const fs::path& file, const std::string& sources) {
    Sheet sheet{file, file.lexically_relative(sources).replace_extension(), "",
                Families({file.parent_path(), sources})};
    std::string text = Files::Read(file).value_or("");
    try {
        sheet.lines = ReadSpriteFile(text);
    } catch (const Error& error) {
        throw Error(fmt::format("{}:{}", sheet.file, error.what()));
    }
    // Each family's sources are added once, however many lines use it. The digest thus changes
    // with the sheet, its families, the families nested in them, the style sheet or the drawing
    // code.
    std::set<std::string> families;
    for (const SpriteLine& line : sheet.lines)
        if (families.insert(line.family).second) text += sheet.families.Sources(line.family);
    sheet.digest = Digest::Sha256Hex(Digest::BytesOf(DrawingDigest + text));
    // The slots are made beforehand, so that threads can each fill their own without a lock while
    // the vector keeps its size.
    sheet.pictures.resize(sheet.lines.size());
    return sheet;
}

// The last of them tells what the others were made from.
std::vector<std::string> FilesOf(const Sheet& sheet) {
    std::vector<std::string> files;
    for (const SpriteLine& line : sheet.lines)
        if (IsOwnFile(line)) files.push_back(line.name);
    // Fewer own files than lines means that at least one line belongs to an atlas. With three
    // lines, one of them a .png, 1 < 3 adds the .json and the .png of the sheet.
    if (files.size() < sheet.lines.size()) files.insert(files.end(), {sheet.name + ".json", sheet.name + ".png"});
    files.push_back(sheet.name + ".made");
    return files;
}

// Its family is drawn `frames` times, with `frame` counted from 0, and shown at `rate` a second.
std::vector<uint8_t> Film(const Families& families, const SpriteLine& line) {
    PictureValues values = line.values;
    if (!values.contains("frames") || !values.contains("rate")) throw Error("a film has frames and a rate");
    // Both values are taken out, not just read, because a family refuses values that it doesn't
    // declare. It must declare `frame`, which is added below.
    std::vector<std::vector<uint8_t>> frames(size_t(std::stoi(values.extract("frames").mapped())));
    float rate = std::stof(values.extract("rate").mapped());
    for (size_t i = 0; i < frames.size(); ++i) {
        values["frame"] = std::to_string(i);
        frames[i] = families.Draw(line.family, line.width, line.height, values).ToJpeg(FILM_QUALITY);
    }
    return VideoClip::Pack(rate, frames, {});
}

void DrawLine(Sheet& sheet, size_t index, const std::string& drawn) {
    const SpriteLine& line = sheet.lines[index];
    std::string path = drawn + "/" + line.name;
    try {
        if (line.name.ends_with(".clip")) return Write(path, Film(sheet.families, line));
        Image picture = sheet.families.Draw(line.family, line.width, line.height, line.values);
        if (line.name.ends_with(".jpg")) return Write(path, picture.ToJpeg(PICTURE_QUALITY));
        if (line.name.ends_with(".png")) return Write(path, picture.ToPng());
        // Only atlas pictures stay in memory; the other kinds were written and returned above.
        sheet.pictures[index] = std::move(picture);
    } catch (const std::exception& error) {
        throw Error(fmt::format("{}:{}: {}", sheet.file, line.line, error.what()));
    }
}

void WriteAtlas(Sheet& sheet, const std::string& drawn) {
    std::vector<std::pair<SpriteData, Image>> pictures;
    for (size_t i = 0; i < sheet.lines.size(); ++i) {
        if (IsOwnFile(sheet.lines[i])) continue;
        auto [left, right, top, bottom] = sheet.lines[i].border;
        // Place and size are left at zero here and read below from the list that Arrange returns.
        pictures.emplace_back(SpriteData{sheet.lines[i].name, 0, 0, 0, 0, left, right, top, bottom},
                              std::move(sheet.pictures[i]));
    }
    std::string path = drawn + "/" + sheet.name;
    if (!pictures.empty()) {
        auto [image, sprites] = Atlas::Arrange(pictures);
        std::vector<std::string> entries;
        // The JSON counts y from the top, Arrange from the bottom: in an image 256 high, a sprite
        // at y 0 with height 64 is written as 256 - 0 - 64 = 192.
        for (const SpriteData& s : sprites)
            entries.push_back(
                fmt::format(R"("{}": {{"x": {}, "y": {}, "width": {}, "height": {}, "border": [{}, {}, {}, {}]}})",
                            s.name, s.x, image.height - s.y - s.height, s.width, s.height, s.borderLeft, s.borderRight,
                            s.borderTop, s.borderBottom));
        Write(path + ".png", image.ToPng());
        Write(path + ".json", Digest::BytesOf(fmt::format("{{\"texture\": \"{}.png\", \"sprites\": {{\n{}\n}}}}\n",
                                                          sheet.name, fmt::join(entries, ",\n"))));
    }
    Write(path + ".made", Digest::BytesOf(sheet.digest));
}

// Threads take the next index from a shared counter until none is left. A failing job doesn't stop
// the others; its message is kept under its own index, so no lock is needed and the messages come
// out in job order.
void RunOnAllCores(const std::vector<std::function<void()>>& jobs) {
    std::vector<std::string> faults(jobs.size());
    std::atomic<size_t> next = 0;
    auto work = [&] {
        for (size_t i = next++; i < jobs.size(); i = next++) {
            try {
                jobs[i]();
            } catch (const std::exception& error) {
                faults[i] = error.what();
            }
        }
    };
    std::vector<std::jthread> workers(std::min<size_t>(jobs.size(), std::max(1u, std::thread::hardware_concurrency())));
    for (std::jthread& worker : workers) worker = std::jthread(work);
    // Destroying the threads joins them. This has to happen before `faults` is read, and before
    // the locals that `work` refers to go away.
    workers.clear();
    // `unique` drops only equal neighbours, so the empty entries between them must go first.
    std::erase(faults, "");
    faults.erase(std::unique(faults.begin(), faults.end()), faults.end());
    if (!faults.empty()) throw Error(fmt::format("{}", fmt::join(faults, "\n")));
}

}  // namespace

size_t DrawFolder(const std::string& sources, const std::string& drawn) {
    std::vector<Sheet> changed;
    std::set<std::string> wanted;
    for (const fs::path& file : FilesBelow(sources)) {
        if (file.extension() != ".sprites") continue;
        Sheet sheet = ReadSheet(file, sources);
        std::vector<std::string> files = FilesOf(sheet);
        wanted.insert(files.begin(), files.end());
        // A matching digest isn't enough: a picture that was deleted by hand must be drawn again
        // too.
        bool isWhole =
            std::ranges::all_of(files, [&](const std::string& made) { return Files::Exists(drawn + "/" + made); });
        if (isWhole && Files::Read(drawn + "/" + files.back()) == sheet.digest) continue;
        Files::Delete(drawn + "/" + files.back());
        changed.push_back(std::move(sheet));
    }
    // Unchanged sheets have put their files into `wanted` as well. Anything else in `drawn` goes,
    // even a file placed there by hand.
    for (const fs::path& file : FilesBelow(drawn))
        if (!wanted.contains(file.lexically_relative(drawn))) Files::Delete(file);

    std::vector<std::function<void()>> pictures, atlases;
    // The jobs hold references to elements of `changed`, so it must not grow from here on. The
    // index is copied, as it moves on before the job runs.
    for (Sheet& sheet : changed) {
        for (size_t i = 0; i < sheet.lines.size(); ++i) pictures.push_back([&, i] { DrawLine(sheet, i, drawn); });
        atlases.push_back([&] { WriteAtlas(sheet, drawn); });
    }
    RunOnAllCores(pictures);
    RunOnAllCores(atlases);
    // Counts the lines of the changed sheets; a film is one, however many frames it has.
    return pictures.size();
}
