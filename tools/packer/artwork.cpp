/*
 * Matches orders with lines of the sprite files and draws the pictures that they describe. AddTo
 * copies the family, size and values of the fitting lines into the order's facts, and Draw later
 * works from those facts alone. So whatever shapes a picture is also in the digest that decides
 * whether it is made again.
 */
#include "packer/artwork.h"

#include <fnmatch.h>

#include "drawing/families.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"

// Each kind's file is read once. The right side of the assignment is evaluated first, so a file
// with an error leaves no entry behind.
const std::vector<SpriteLine>& Artwork::LinesOf(const std::string& kind) {
    if (auto known = m_lines.find(kind); known != m_lines.end()) return known->second;
    std::string file = fmt::format("{}/{}.sprites", m_folder, kind);
    try {
        return m_lines[kind] = ReadSpriteFile(Files::Read(file).value_or(""));
    } catch (const Error& error) {
        throw Error(fmt::format("{}:{}", file, error.what()));
    }
}

void Artwork::AddTo(AssetOrder& order) {
    std::optional<SpriteLine> picture;
    // The first line that fits settles the family and the size. Later ones of the same family only
    // add values that are still absent, since insert keeps what is there, and a "*" line adds its
    // own only while there are none.
    for (const SpriteLine& line : LinesOf(order.kind)) {
        if (fnmatch(line.name.c_str(), order.name.c_str(), 0) != 0) continue;
        if (!picture) picture = line;
        if (line.family == picture->family && (line.name != "*" || picture->values.empty()))
            picture->values.insert(line.values.begin(), line.values.end());
    }
    if (!picture) return;
    // The sources of a family are digested once and then shared by all its orders.
    auto [sources, isNew] = m_sources.try_emplace(picture->family);
    if (isNew) sources->second = Digest::Sha256Hex(Digest::BytesOf(Families({m_folder}).Sources(picture->family)));
    order.families = m_folder;
    order.facts["family"] = picture->family;
    // IsPortrait reads the family from the facts, so the family has to be set before this.
    // Photographs and portraits carry no digest of the drawing sources.
    if (picture->family != "photo" && !IsPortrait(order)) order.facts["sources"] = sources->second;
    order.facts["width"] = std::to_string(picture->width);
    order.facts["height"] = std::to_string(picture->height);
    // The prefix keeps a line's values apart from facts such as "width"; Draw takes it off again.
    for (const auto& [name, value] : picture->values) order.facts["art." + name] = value;
}

Image Artwork::Draw(const AssetOrder& order) {
    if (!order.facts.contains("family")) throw Error(fmt::format("no line of artwork/{}.sprites fits", order.kind));
    PictureValues values;
    for (const auto& [fact, value] : order.facts)
        if (fact.starts_with("art.")) values[fact.substr(fact.find('.') + 1)] = value;
    for (const char* ofThePhotograph : {"dancers", "place", "margin"}) values.erase(ofThePhotograph);
    Image picture = Families({order.families}).Draw(order.Fact("family"), Size(order).x, Size(order).y, values);
    picture.SpreadColors();
    return picture;
}

// Large pictures without any transparency are a tenth of their size as JPEG.
std::vector<uint8_t> Artwork::FileOf(const Image& picture) {
    constexpr int LARGE = 400, QUALITY = 85;
    bool isOpaque = true;
    for (size_t alpha = 3; alpha < picture.pixels.size(); alpha += 4) isOpaque &= picture.pixels[alpha] == 255;
    // Both conditions must hold: one pixel that isn't fully opaque, or a height of 399, makes it a
    // PNG.
    return isOpaque && picture.height >= LARGE ? picture.ToJpeg(QUALITY) : picture.ToPng();
}

void Makers::Drawing(const AssetOrder& order, BundleWriter& bundle) {
    bundle.Add("picture", order.name, Artwork::FileOf(Artwork::Draw(order)));
}
