/*
 * Turns a widget's rectangle and a part of a texture into coloured quads: whole, sliced, tiled or
 * partly filled. Sprite::OnFill and TextureWidget::OnFill gather a Picture, from the atlas entry
 * or from the widget's own fields, and hand it to PictureWidget::Fill. Fill takes off margins,
 * cuts to the drawn part and flips before it branches by type, so each branch starts from the same
 * prepared area and uv. Radial fills go on to FillFan, which works in shares of the area from 0 to
 * 1.
 */
#include "platform/ui/sprite.h"

#include "platform/render/material.h"
#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"

REFLECT(PictureWidget, Widget, FIELDS(m_type, m_fillDirection, m_fillAmount, m_isInverted, m_fillsCenter, m_flip))
REFLECT(Sprite, PictureWidget, FIELDS(m_atlas, m_spriteName))
REFLECT(TextureWidget, PictureWidget, FIELDS(m_texture, m_uvRect, m_border))

namespace {

constexpr float MOST_TILES = 250'000;  // a whole screen of the smallest ones

// Maps points of an area, 0 to 1 both ways, to corners.
struct PictureArea {
    Rect area, uv;
    uint32_t color;
    QuadCorner At(glm::vec2 p) const {
        return {{area.x + area.width * p.x, area.y + area.height * p.y},
                {uv.x + uv.width * p.x, uv.y + uv.height * p.y},
                color};
    }
};

// The fan of a radial fill: from the direction `start`, turning clockwise by `sweep`, both in quarters of a circle
// counted from straight up.
void FillFan(QuadList& quads, const PictureArea& picture, glm::vec2 center, float start, float sweep, bool isCounter) {
    // Follows a ray from the centre to the first side it meets, by taking the shorter of the ways
    // to the vertical and the horizontal side.
    auto edge = [&](float quarters) {
        float angle = quarters * glm::half_pi<float>();
        glm::vec2 direction(std::sin(angle), std::cos(angle));
        float distance = std::numeric_limits<float>::max();
        for (int axis = 0; axis < 2; ++axis) {
            // At quarters -1 the cosine comes out as about -4e-8 instead of 0; with the centre on
            // the lower side the way would be 0 and the point would fall onto the centre.
            if (std::abs(direction[axis]) < 1e-5f) continue;
            float toSide = direction[axis] > 0 ? 1 - center[axis] : center[axis];
            // A centre on the side itself is no limit for what runs along it.
            distance = std::min(distance, toSide / std::abs(direction[axis]));
        }
        return glm::clamp(center + direction * distance, glm::vec2(0), glm::vec2(1));
    };
    // The ends, and every corner of the area between them.
    std::vector<float> angles{start};
    // Without the corners the fan would cut straight across them. Radial90 at 0.75 gets the angles
    // 0, 0.5 and 0.75, which make one quad: the centre, (0, 1), (1, 1) and about (1, 0.41).
    for (glm::vec2 corner : {glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1), glm::vec2(1, 0)}) {
        glm::vec2 to = corner - center;
        // A corner that is the centre itself lies in no direction.
        if (std::abs(to.x) + std::abs(to.y) < 1e-5f) continue;
        float quarters = std::atan2(to.x, to.y) / glm::half_pi<float>();
        // atan2 gives -2 to 2 quarters, but a Radial360 sweep runs from 0 up to 4: seen from the
        // middle, the lower left corner is at -1.5 and is found as 2.5.
        for (float turn : {-4.f, 0.f, 4.f})
            if (quarters + turn > start + 1e-4f && quarters + turn < start + sweep - 1e-4f)
                angles.push_back(quarters + turn);
    }
    angles.push_back(start + sweep);
    std::ranges::sort(angles);
    // Only the shape of the fan is mirrored: At takes area and uv from the same point, so the
    // picture itself stays as it is.
    auto mirrored = [&](glm::vec2 p) { return isCounter ? glm::vec2(1 - p.x, p.y) : p; };
    // Each quad takes two wedges. If only one is left, the last angle is used twice and the quad
    // closes to a triangle.
    for (size_t i = 0; i + 1 < angles.size(); i += 2) {
        glm::vec2 last = edge(angles[std::min(i + 2, angles.size() - 1)]);
        for (glm::vec2 p : {center, edge(angles[i]), edge(angles[i + 1]), last})
            quads.corners.push_back(picture.At(mirrored(p)));
    }
}

}  // namespace

void PictureWidget::Fill(QuadList& quads, const Picture& picture) const {
    PictureArea target{LocalRect(), picture.uv, PackColor(GetColor())};
    // Cut-off margins count in the size but hold nothing.
    glm::vec4 padding = picture.padding;
    if (padding != glm::vec4(0)) {
        // With 80 units of picture and margins of 10 left and right, a widget 200 wide stretches
        // by 200 / 100 = 2: the picture starts 20 further right and is 160 wide.
        glm::vec2 whole = picture.pixels * picture.pixelSize + glm::vec2(padding.x + padding.z, padding.y + padding.w);
        float x = target.area.width / std::max(whole.x, 1.f), y = target.area.height / std::max(whole.y, 1.f);
        // Borders and tiles aren't stretched, so neither are the margins.
        if (m_type == Type::Sliced || m_type == Type::Tiled) x = y = 1;
        target.area.x += padding.x * x, target.area.y += padding.y * y;
        target.area.width -= (padding.x + padding.z) * x, target.area.height -= (padding.y + padding.w) * y;
    }
    if (target.area.width <= 0 || target.area.height <= 0) return;
    if (glm::vec4 part = DrawnPart(); part != glm::vec4(0, 0, 1, 1)) {
        auto cut = [&](const Rect& r) {
            return Rect{r.x + r.width * part.x, r.y + r.height * part.y, r.width * (part.z - part.x),
                        r.height * (part.w - part.y)};
        };
        target.area = cut(target.area);
        // Borders and tiles keep their own size within the part; a plain picture is cut off with it.
        if (m_type == Type::Simple || m_type == Type::Filled) target.uv = cut(target.uv);
    }
    // From x 0.25 and width 0.5 come 0.75 and -0.5: the same span, read backwards.
    if (m_flip == Flip::Horizontally || m_flip == Flip::Both) target.uv.x += target.uv.width, target.uv.width *= -1;
    if (m_flip == Flip::Vertically || m_flip == Flip::Both) target.uv.y += target.uv.height, target.uv.height *= -1;
    const Rect &area = target.area, &uv = target.uv;

    switch (m_type) {
        case Type::Simple:
            quads.Add(area, uv, target.color);
            break;
        case Type::Sliced: {
            if (picture.border == glm::vec4(0)) return quads.Add(area, uv, target.color);
            glm::vec4 border = picture.border;  // in units
            // In a mirrored picture the right border of the texture lands on the left side.
            if (m_flip == Flip::Horizontally || m_flip == Flip::Both) std::swap(border.x, border.z);
            if (m_flip == Flip::Vertically || m_flip == Flip::Both) std::swap(border.y, border.w);
            glm::vec2 size = picture.pixels * picture.pixelSize;
            glm::vec4 uvBorder = border / glm::vec4(size, size);
            // Too small for its borders, it shrinks them alike.
            float x = std::min(1.f, area.width / std::max(border.x + border.z, 1e-3f));
            // Borders of 30 and 30 in a height of 40 give 2/3, so 20 each and no middle; the uv
            // borders aren't scaled, so their whole content is squeezed in.
            float y = std::min(1.f, area.height / std::max(border.y + border.w, 1e-3f));
            float xs[] = {area.x, area.x + border.x * x, area.x + area.width - border.z * x, area.x + area.width};
            float ys[] = {area.y, area.y + border.y * y, area.y + area.height - border.w * y, area.y + area.height};
            float us[] = {uv.x, uv.x + uv.width * uvBorder.x, uv.x + uv.width * (1 - uvBorder.z), uv.x + uv.width};
            float vs[] = {uv.y, uv.y + uv.height * uvBorder.y, uv.y + uv.height * (1 - uvBorder.w), uv.y + uv.height};
            for (int row = 0; row < 3; ++row) {
                for (int column = 0; column < 3; ++column) {
                    if (row == 1 && column == 1 && !m_fillsCenter) continue;
                    if (xs[column + 1] - xs[column] < 1e-3f || ys[row + 1] - ys[row] < 1e-3f) continue;
                    quads.Add({xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]},
                              {us[column], vs[row], us[column + 1] - us[column], vs[row + 1] - vs[row]}, target.color);
                }
            }
            break;
        }
        case Type::Tiled: {
            glm::vec2 tile = picture.pixels * picture.pixelSize;
            // Tiles too small to see would only cost time.
            if (tile.x < 2 || tile.y < 2) return;
            // Counted in float before the loops start, so a huge area can't overflow an integer.
            // With tiles of 2 by 2 units the limit is reached at 1,000 by 1,000 units.
            if (std::ceil(area.width / tile.x) * std::ceil(area.height / tile.y) > MOST_TILES)
                return Log::Error("{} is too large to be filled with its tiles", Object().Path());
            for (float y = 0; y < area.height; y += tile.y) {
                for (float x = 0; x < area.width; x += tile.x) {
                    // The last column and row are cut in area and uv alike: 100 units with tiles
                    // of 64 leave 36, so 0.5625 of the tile.
                    float across = std::min(1.f, (area.width - x) / tile.x),
                          up = std::min(1.f, (area.height - y) / tile.y);
                    quads.Add({area.x + x, area.y + y, tile.x * across, tile.y * up},
                              {uv.x, uv.y, uv.width * across, uv.height * up}, target.color);
                }
            }
            break;
        }
        case Type::Filled: {
            float amount = m_fillAmount;
            if (amount < 0.001f) return;
            if (m_fillDirection == FillDirection::Horizontal || m_fillDirection == FillDirection::Vertical) {
                // Inverted, an amount of 0.25 covers the shares from 0.75 to 1.
                float from = m_isInverted ? 1 - amount : 0;
                if (m_fillDirection == FillDirection::Horizontal)
                    quads.Add({area.x + area.width * from, area.y, area.width * amount, area.height},
                              {uv.x + uv.width * from, uv.y, uv.width * amount, uv.height}, target.color);
                else
                    quads.Add({area.x, area.y + area.height * from, area.width, area.height * amount},
                              {uv.x, uv.y + uv.height * from, uv.width, uv.height * amount}, target.color);
                break;
            }
            if (amount > 0.999f) return quads.Add(area, uv, target.color);
            // A quarter is inverted by starting later and ending at 1, along the lower side; the
            // wider fans are mirrored left to right instead.
            if (m_fillDirection == FillDirection::Radial90)
                FillFan(quads, target, {0, 0}, m_isInverted ? 1 - amount : 0, amount, false);
            if (m_fillDirection == FillDirection::Radial180)
                FillFan(quads, target, {0.5f, 0}, -1, amount * 2, m_isInverted);
            if (m_fillDirection == FillDirection::Radial360)
                FillFan(quads, target, {0.5f, 0.5f}, 0, amount * 4, m_isInverted);
            break;
        }
    }
}

void Sprite::SetSpriteName(const std::string& name) {
    // An unknown name is reported here already; without an atlas the report waits until OnFill
    // runs with one.
    Change(m_spriteName, name);
    ReportIfMissing();
}

bool Sprite::IsMissing() const {
    // Data() is null without an atlas too, so a named sprite then counts as missing;
    // ReportIfMissing sorts that case out.
    return !m_spriteName.empty() && m_spriteName != "none" && m_spriteName != "null" && !Data();
}

void Sprite::ReportIfMissing() {
    // m_reportedName keeps OnFill from logging the same name at each redraw.
    if (!m_atlas || m_spriteName == m_reportedName || !IsMissing()) return;
    m_reportedName = m_spriteName;
    Log::Error("There is no sprite {} in the atlas {}, for {}", m_spriteName, m_atlas->Name(), Object().Path());
}

glm::vec4 Sprite::Border() const {
    const SpriteData* data = Data();
    if (!data) return {0, 0, 0, 0};
    return glm::vec4(data->borderLeft, data->borderBottom, data->borderRight, data->borderTop) * m_atlas->PixelSize();
}

void Sprite::MakePixelPerfect() {
    Widget::MakePixelPerfect();
    const SpriteData* data = Data();
    // A sliced picture has no size of its own.
    if (!data || (data->HasBorder() && (GetType() == Type::Sliced || GetType() == Type::Tiled))) return;
    float size = m_atlas->PixelSize();
    // The margins count, since Fill takes them off again: 30 pixels with margins of 1 and 1 at a
    // pixel size of 0.5 make 16 units.
    SetSize(int(std::lround(size * float(data->width + data->paddingLeft + data->paddingRight))),
            int(std::lround(size * float(data->height + data->paddingTop + data->paddingBottom))));
}

void Sprite::OnFill(QuadList& quads) {
    const SpriteData* data = Data();
    if (!data) return ReportIfMissing();
    if (!m_atlas->GetTexture()) return;
    float size = m_atlas->PixelSize();
    // The size in pixels stays unscaled because Fill multiplies it by the pixel size; borders and
    // margins have to be in units already.
    Fill(quads, {m_atlas->Uv(*data),
                 {data->width, data->height},
                 Border(),
                 glm::vec4(data->paddingLeft, data->paddingBottom, data->paddingRight, data->paddingTop) * size,
                 size});
}

std::shared_ptr<Texture> TextureWidget::MainTexture() const {
    if (m_texture) return m_texture;
    std::shared_ptr<Material> material = GetMaterial();
    return material ? material->MainTexture() : nullptr;
}

void TextureWidget::MakePixelPerfect() {
    Widget::MakePixelPerfect();
    std::shared_ptr<Texture> texture = MainTexture();
    if (!texture || (m_border != glm::vec4(0) && GetType() == Type::Sliced)) return;
    SetSize(int(std::lround(float(texture->Width()) * m_uvRect.width)),
            int(std::lround(float(texture->Height()) * m_uvRect.height)));
}

void TextureWidget::OnFill(QuadList& quads) {
    std::shared_ptr<Texture> texture = MainTexture();
    // A picture that is still on its way leaves its place empty.
    if (!texture) return;
    // The size is that of the shown part, so tiles repeat just that part and borders are measured
    // against it.
    Fill(quads, {m_uvRect,
                 {float(texture->Width()) * m_uvRect.width, float(texture->Height()) * m_uvRect.height},
                 m_border,
                 {0, 0, 0, 0},
                 1});
}
