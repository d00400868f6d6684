/*
 * Makes atlases, each a texture with named sprites on it, from a JSON file with its picture or
 * from loose pictures. Load reads both files and leaves it to Parse to check every sprite against
 * the picture; Pack has Arrange lay the pictures out on one sheet. Both ways end in the
 * constructor, which indexes the sprites for Find. LoadAsset keeps loaded atlases by name. Damaged
 * input ends in an exception that names the atlas.
 */
#include "platform/ui/atlas.h"

#include <nlohmann/json.hpp>

#include "platform/device/files.h"
#include "platform/template/json_depth.h"

Atlas::Atlas(std::string name, std::shared_ptr<Texture> texture, std::vector<SpriteData> sprites)
    : m_name(std::move(name)), m_texture(std::move(texture)), m_sprites(std::move(sprites)) {
    // The index stores places in m_sprites, so that list must not be reordered afterwards.
    for (size_t i = 0; i < m_sprites.size(); ++i) m_places.emplace(m_sprites[i].name, i);
}

// The pointer leads into the atlas and is good only as long as the atlas lives.
const SpriteData* Atlas::Find(std::string_view sprite) const {
    auto found = m_places.find(sprite);
    return found == m_places.end() ? nullptr : &m_sprites[found->second];
}

// Turns pixels into fractions of the texture: x = 64 on a width of 256 gives 0.25. Without a
// texture the result is an empty rectangle.
Rect Atlas::Uv(float x, float y, float width, float height) const {
    if (!m_texture) return {};
    float across = float(m_texture->Width()), up = float(m_texture->Height());
    return {x / across, y / up, width / across, height / up};
}

static int ReadPixels(const nlohmann::json& number) {
    constexpr double MOST = 1e9;  // sums of two still fit
    // Read as a double, a huge number can be refused before the conversion to int, which is
    // undefined out of range. Fractions are cut off: 12.7 gives 12.
    auto pixels = number.get<double>();
    // Written as a negation, the test also refuses a value that is not a number.
    if (!(std::abs(pixels) <= MOST)) throw std::runtime_error(fmt::format("no picture has {} pixels", pixels));
    return int(pixels);
}

std::shared_ptr<Atlas> Atlas::Parse(const std::string& text, std::shared_ptr<Texture> texture,
                                    const std::string& name) {
    using nlohmann::json;
    std::vector<SpriteData> sprites;
    float pixelSize = 1;
    try {
        CheckJsonDepth(text);
        // The last two arguments let the parser throw on errors and skip comments in the text.
        json root = json::parse(text, nullptr, true, true);
        pixelSize = root.value("pixelSize", 1.f);
        for (auto& [sprite, entry] : root.at("sprites").items()) {
            SpriteData data{.name = sprite};
            data.width = ReadPixels(entry.at("width"));
            data.height = ReadPixels(entry.at("height"));
            data.x = ReadPixels(entry.at("x"));
            // The file counts y from the opposite edge: in a picture 256 high, a sprite at 10 that
            // is 40 high gets 256 - 10 - 40 = 206.
            data.y = texture->Height() - ReadPixels(entry.at("y")) - data.height;
            // A sprite may touch the edge: at x = 200 with width 56 in a picture 256 wide, 56 > 56
            // is false and it passes.
            if (data.x < 0 || data.y < 0 || data.width <= 0 || data.height <= 0 ||
                data.width > texture->Width() - data.x || data.height > texture->Height() - data.y)
                throw std::runtime_error(fmt::format("sprite \"{}\" lies outside the picture", sprite));
            // Reads four margins in the order left, right, top, bottom. A missing list leaves them
            // as they are, a shorter one throws in at(), and further entries are ignored.
            auto readSides = [&entry = entry, &data](const char* name, std::array<int*, 4> sides) {
                if (!entry.contains(name)) return;
                for (size_t i = 0; i < sides.size(); ++i) {
                    constexpr int WIDEST = 16384;
                    int margin = *sides[i] = ReadPixels(entry[name].at(i));
                    if (margin < 0 || margin > WIDEST)
                        throw std::runtime_error(fmt::format("sprite \"{}\" has a {} of {}", data.name, name, margin));
                }
            };
            readSides("border", {&data.borderLeft, &data.borderRight, &data.borderTop, &data.borderBottom});
            readSides("padding", {&data.paddingLeft, &data.paddingRight, &data.paddingTop, &data.paddingBottom});
            sprites.push_back(std::move(data));
        }
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("atlas \"{}\" is damaged: {}", name, error.what()));
    }
    auto atlas = std::make_shared<Atlas>(name, std::move(texture), std::move(sprites));
    atlas->SetPixelSize(pixelSize);
    return atlas;
}

std::shared_ptr<Atlas> Atlas::Load(const std::string& path) {
    std::optional<std::string> text = Files::Read(path);
    if (!text) throw std::runtime_error(fmt::format("atlas \"{}\" can't be read", path));
    std::string picture;
    try {
        picture = nlohmann::json::parse(*text, nullptr, true, true).at("texture");
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("atlas \"{}\" is damaged: {}", path, error.what()));
    }
    // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the folder is empty.
    std::string folder = path.substr(0, path.rfind('/') + 1);
    // Only the last part of the picture's name counts, so it is looked for beside the JSON file:
    // "art/shop.png" named in ui/shop.json is read from ui/shop.png.
    Image image = Image::Load(folder + picture.substr(picture.rfind('/') + 1));
    image.SpreadColors();
    return Parse(*text, std::make_shared<Texture>(image, picture), path);
}

std::pair<Image, std::vector<SpriteData>> Atlas::Arrange(std::span<const std::pair<SpriteData, Image>> pictures) {
    // Rows of falling height waste little, and a pixel between neighbours keeps them from bleeding into each other.
    std::vector<size_t> order(pictures.size());
    for (size_t i = 0; i < order.size(); ++i) order[i] = i;
    // Pictures of equal height keep their given order, so the same input gives the same sheet.
    std::ranges::stable_sort(order,
                             [&](size_t a, size_t b) { return pictures[a].second.height > pictures[b].second.height; });
    // The width doubles from 64 until the widest picture fits and a square of it holds the whole
    // area. Ten pictures of 30 by 30 need 10 * 32 * 32 = 10240, so 64 (4096) is too small and 128
    // (16384) is taken.
    int width = 64, area = 0, widest = 0;
    for (auto& [data, image] : pictures) {
        area += (image.width + 2) * (image.height + 2);
        widest = std::max(widest, image.width + 2);
    }
    while (width < widest || width * width < area) width *= 2;
    std::vector<SpriteData> sprites(pictures.size());
    int x = 0, y = 0, row = 0;
    for (size_t i : order) {
        const Image& image = pictures[i].second;
        // The next row begins below the tallest picture of this one, its edge included.
        if (x + image.width + 2 > width) x = 0, y += row, row = 0;
        sprites[i] = pictures[i].first;
        // The place skips the edge pixel. Results are stored under the index of the input, so
        // their order is the caller's and not that of the heights.
        sprites[i].x = x + 1, sprites[i].y = y + 1;
        sprites[i].width = image.width, sprites[i].height = image.height;
        x += image.width + 2;
        row = std::max(row, image.height + 2);
    }
    // With no pictures the sheet still gets a height of 1.
    Image sheet(width, std::max(y + row, 1));
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Image& image = pictures[i].second;
        // The edge pixels are repeated around it, for drawing at other sizes.
        for (int v = -1; v <= image.height; ++v)
            for (int u = -1; u <= image.width; ++u)
                std::memcpy(sheet.At(sprites[i].x + u, sprites[i].y + v),
                            image.At(std::clamp(u, 0, image.width - 1), std::clamp(v, 0, image.height - 1)), 4);
    }
    sheet.SpreadColors();
    return {std::move(sheet), std::move(sprites)};
}

std::shared_ptr<Atlas> Atlas::Pack(std::string name, std::span<const std::pair<SpriteData, Image>> pictures) {
    auto [sheet, sprites] = Arrange(pictures);
    // The texture takes the name first; the next line moves it away.
    auto texture = std::make_shared<Texture>(sheet, name);
    return std::make_shared<Atlas>(std::move(name), std::move(texture), std::move(sprites));
}

template <>
std::shared_ptr<Atlas> LoadAsset<Atlas>(const std::string& name) {
    std::shared_ptr<Atlas> atlas = NamedAssets<Atlas>::Find(name);
    // An atlas whose texture is no longer alive is loaded anew, while one without a texture is
    // still good.
    if (atlas && (!atlas->GetTexture() || atlas->GetTexture()->IsAlive())) return atlas;
    // If this throws, nothing is stored, and the next call tries again.
    atlas = Atlas::Load(Files::BuiltinPath(name + ".json"));
    NamedAssets<Atlas>::Add(name, atlas);
    return atlas;
}
