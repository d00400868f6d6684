/*
 * Takes pictures of models without a graphics card. Photo::Take projects the corners, Film cuts
 * and fills the triangles on a film that is `fine` times as large each way, and Take averages that
 * down to the photo. AddDancer and AddShadow add to a scene before it is photographed, and Sticker
 * puts a rim around a finished picture. Surfaces are drawn in the order of the model, which
 * matters where one is translucent.
 */
#include "packer/photo.h"

#include <glm/gtc/matrix_transform.hpp>

namespace {

// A corner after projection but before the division by w, which Clip and ColorAt still need.
struct Corner {
    glm::vec4 place;
    glm::vec2 uv;
    glm::vec3 normal;
};

struct Film {
    int width, height;
    // The nearest so far at each point; smaller is nearer.
    std::vector<float> depth;
    // Packed colours with red in the lowest byte and alpha in the highest. An alpha of 0 means
    // that nothing was drawn there.
    std::vector<uint32_t> points;
    Image picture;  // on the surface that is being drawn
    bool isPainted = false, isTwoSided = false;
    float cover = 1;  // below 1, what lies behind the surface shines through
    // In the space of the model, as the normals are; they are not turned with the view.
    glm::vec3 toLight{-0.4f, 0.7f, 0.7f};

    // Cuts off what lies behind the eye.
    void Clip(const std::array<Corner, 3>& triangle) {
        // Above zero, because Draw divides by w. Without an eye w is 1 everywhere, and nothing is
        // cut.
        constexpr float NEAR = 0.05f;
        std::vector<Corner> shape;
        for (size_t i = 0; i < 3; ++i) {
            const Corner &a = triangle[i], &b = triangle[(i + 1) % 3];
            if (a.place.w >= NEAR) shape.push_back(a);
            if ((a.place.w >= NEAR) == (b.place.w >= NEAR)) continue;
            // Where the edge crosses the limit: from w = 1.05 to w = -0.95 it is (0.05 - 1.05) /
            // -2 = 0.5. The two ends lie on different sides, so the divisor is not zero.
            float t = (NEAR - a.place.w) / (b.place.w - a.place.w);
            shape.push_back({glm::mix(a.place, b.place, t), glm::mix(a.uv, b.uv, t), glm::mix(a.normal, b.normal, t)});
        }
        // Cutting leaves no corners, three or four; four make two triangles, and none skips the
        // loop.
        for (size_t i = 2; i < shape.size(); ++i) Draw({shape[0], shape[i - 1], shape[i]});
    }

    void Draw(const std::array<Corner, 3>& corners) {
        glm::vec3 p[3];
        for (int i = 0; i < 3; ++i) {
            glm::vec3 place = glm::vec3(corners[size_t(i)].place) / corners[size_t(i)].place.w;
            // From -1..1 to pixels, with row 0 at the bottom: x = 0 on a film of 200 lands at 100.
            p[i] = {(place.x * 0.5f + 0.5f) * float(width), (place.y * 0.5f + 0.5f) * float(height), place.z};
        }
        // Twice the area, with a sign that tells the winding: negative is the front. Triangles of
        // almost no area are dropped too, as the shares are divided by it.
        float area = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
        if (std::abs(area) < 1e-6f || (area > 0 && !isTwoSided)) return;  // seen from behind
        auto first = [](float a, float b, float c) { return int(std::max(0.f, std::min({a, b, c}))); };
        auto last = [](float a, float b, float c, int size) {
            return int(std::min(float(size - 1), std::max({a, b, c})));
        };
        for (int y = first(p[0].y, p[1].y, p[2].y); y <= last(p[0].y, p[1].y, p[2].y, height); ++y)
            for (int x = first(p[0].x, p[1].x, p[2].x); x <= last(p[0].x, p[1].x, p[2].x, width); ++x) {
                glm::vec2 at(float(x) + 0.5f, float(y) + 0.5f);
                float share[3];
                // Each share is the part of the area opposite its corner. Dividing by the signed
                // area makes the shares positive inside for both windings, so two-sided surfaces
                // need no case of their own.
                share[1] = ((at.x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (at.y - p[0].y)) / area;
                share[2] = ((p[1].x - p[0].x) * (at.y - p[0].y) - (at.x - p[0].x) * (p[1].y - p[0].y)) / area;
                share[0] = 1 - share[1] - share[2];
                if (share[0] < 0 || share[1] < 0 || share[2] < 0) continue;
                size_t place = size_t(y) * size_t(width) + size_t(x);
                float far = share[0] * p[0].z + share[1] * p[1].z + share[2] * p[2].z;
                // At equal depth, what was drawn first stays.
                if (far >= depth[place]) continue;
                Color color = ColorAt(corners, share);
                // A translucent surface leaves the depth alone, so others at the same depth can
                // still be laid over it, as the rings of AddShadow are. What should shine through
                // has to be drawn before it. The bytes are swapped because Color::Hex wants red at
                // the top.
                if (cover < 1)
                    color = Mix(Color::Hex(__builtin_bswap32(points[place])), color, cover);
                else
                    depth[place] = far;
                points[place] = PackColor(color);
            }
    }

    Color ColorAt(const std::array<Corner, 3>& corners, const float* share) const {
        glm::vec2 uv(0);
        glm::vec3 normal(0);
        // Evenly along the surface, not along the film.
        float sum = 0;
        for (size_t i = 0; i < 3; ++i) {
            // Halfway between corners with w = 1 and w = 3, the parts are 0.5 and 0.167, so the
            // point is only a quarter of the way to the far corner's uv.
            float part = share[i] / corners[i].place.w;
            uv += part * corners[i].uv;
            normal += part * corners[i].normal;
            sum += part;
        }
        uv /= sum;
        // Repeats the picture: 2.3 becomes 0.3. The factor keeps a uv of exactly 1 at 1, the last
        // pixel, where a plain floor would jump to the first.
        uv -= glm::floor(uv * 0.9999f);
        Color color = picture.Get(std::clamp(int(uv.x * float(picture.width)), 0, picture.width - 1),
                                  std::clamp(int(uv.y * float(picture.height)), 0, picture.height - 1));
        if (isPainted) return color.WithAlpha(1);
        // From 0 for a surface that faces away from the light to 1 for one that faces it.
        float light = 0.5f + 0.5f * glm::dot(glm::normalize(normal), glm::normalize(toLight));
        // Shade is a violet tint of the colour, not black. Even the side turned away keeps 0.15 of
        // the full colour, and from a dot product of 0.7 on there is no shade.
        return Mix(color * Color{0.5f, 0.46f, 0.62f, 1}, color, std::min(1.f, 0.15f + light)).WithAlpha(1);
    }
};

}  // namespace

Image Photo::Take(const GltfWriter& model) const {
    int w = width * fine, h = height * fine;
    glm::mat4 toScreen;
    if (eye) {
        toScreen = glm::perspectiveLH_NO(glm::radians(fieldOfView), float(w) / float(h), 0.1f, 500.f) *
                   glm::lookAtLH(*eye, target.value_or(glm::vec3(0)), {0, 1, 0});
    } else {
        // The matrix on the right works first: yaw turns the model, then pitch tips it.
        glm::mat4 turn = glm::rotate(glm::mat4(1), glm::radians(-pitch), {1, 0, 0}) *
                         glm::rotate(glm::mat4(1), glm::radians(180 + yaw), {0, 1, 0});
        glm::vec3 low(1e9f), high(-1e9f);
        for (const GltfWriter::Surface& surface : model.Surfaces())
            for (const glm::vec3& point : surface.positions) {
                glm::vec3 p = turn * glm::vec4(point, 1);
                low = glm::min(low, p), high = glm::max(high, p);
            }
        // The lower limit keeps a flat model, or one without points, from dividing by zero.
        glm::vec3 size = glm::max(high - low, 1e-4f);
        // The screen spans 2 units, so 1.8 leaves a margin of 5 percent on each side, in whichever
        // direction is tighter.
        float scale = std::min(1.8f * float(w) / float(h) / size.x, 1.8f / size.y);
        toScreen = glm::scale(glm::mat4(1), {scale * float(h) / float(w), scale, 0.9f / size.z}) *
                   glm::translate(glm::mat4(1), -(low + high) / 2.f) * turn;
    }

    Film film{w, h, std::vector<float>(size_t(w) * size_t(h), 1e9f), std::vector<uint32_t>(size_t(w) * size_t(h))};
    // An eye on the other side takes the light along, or it would see the dark side.
    if (eye && eye->z < 0) film.toLight.z *= -1;
    for (const GltfWriter::Surface& surface : model.Surfaces()) {
        const GltfWriter::Material& material = model.MaterialOf(surface);
        // A single pixel stands in for a missing picture, so ColorAt needs no special case.
        film.picture = material.png.empty() ? Image(1, 1, material.color) : Image::Decode(material.png, material.name);
        // Painted light needs no other; all else is lit from the front.
        film.isPainted = material.shader.starts_with("Unlit");
        film.isTwoSided = material.shader.ends_with("2side");
        film.cover = material.png.empty() ? material.color.a : 1;
        std::vector<Corner> corners;
        for (size_t i = 0; i < surface.positions.size(); ++i)
            corners.push_back({toScreen * glm::vec4(surface.positions[i], 1),
                               surface.uvs.empty() ? glm::vec2(0) : surface.uvs[i], surface.normals[i]});
        for (size_t i = 0; i + 2 < surface.corners.size(); i += 3)
            film.Clip({corners[surface.corners[i]], corners[surface.corners[i + 1]], corners[surface.corners[i + 2]]});
    }
    const std::vector<uint32_t>& points = film.points;

    Image photo(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            int sum[4] = {};
            for (int i = 0; i < fine * fine; ++i) {
                // The index i walks through a square of the film: with `fine` = 2, i = 3 is row 1,
                // column 1.
                uint32_t point = points[size_t(y * fine + i / fine) * size_t(w) + size_t(x * fine + i % fine)];
                // Empty points count for the alpha alone. If they were averaged into the colour,
                // outlines would turn dark.
                if (!(point >> 24)) continue;
                for (int c = 0; c < 3; ++c) sum[c] += int(point >> (8 * c) & 255);
                ++sum[3];
            }
            uint8_t* to = photo.At(x, y);
            for (int c = 0; c < 3 && sum[3]; ++c) to[c] = uint8_t(sum[c] / sum[3]);
            // Three of four points covered give 3 * 255 / 4 = 191.
            to[3] = uint8_t(sum[3] * 255 / (fine * fine));
        }
    return photo;
}

Image Sticker(const Image& picture, float rim) {
    Image result(picture.width, picture.height);
    // The shadow ends 2.5 pixels beyond the rim: with a rim of 4 that is 6.5, so offsets up to 6
    // are enough.
    int reach = int(std::ceil(rim)) + 2;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            float white = 0, shadow = 0;
            for (int v = -reach; v <= reach; ++v)
                for (int u = -reach; u <= reach; ++u) {
                    int px = x + u, py = y + v;
                    if (px < 0 || py < 0 || px >= picture.width || py >= picture.height) continue;
                    float alpha = float(picture.At(px, py)[3]) / 255;
                    if (alpha == 0) continue;
                    float far = std::sqrt(float(u * u + v * v));
                    // Takes the strongest neighbour, not a sum. With a rim of 4, an opaque pixel
                    // counts fully at a distance of 3, half at 4 and not at all at 5.
                    white = std::max(white, alpha * std::clamp(rim + 0.5f - far, 0.f, 1.f));
                    shadow = std::max(shadow, alpha * std::clamp(1 - (far - rim) / 2.5f, 0.f, 1.f));
                }
            Color color = picture.Get(x, y), edge = Mix({0.25f, 0.18f, 0.42f, 1}, {1, 1, 1, 1}, white);
            // The shadow reaches 0.45 at most, while the rim can be opaque. Both lie beneath the
            // picture, so they only fill what its alpha leaves open.
            float around = std::max(white, shadow * 0.45f), alpha = color.a + around * (1 - color.a);
            if (alpha > 0) result.Set(x, y, Mix(edge, color, color.a / alpha).WithAlpha(alpha));
        }
    return result;
}

void AddDancer(GltfWriter& scene, const GltfWriter& figure, const FigureStyle& style, const std::string& clip,
               float moment, glm::vec3 place, float yaw) {
    AddDancer(scene, figure, Figures::Pose(style, clip, moment), place, yaw);
}

void AddDancer(GltfWriter& scene, const GltfWriter& figure, const std::vector<glm::mat4>& moves, glm::vec3 place,
               float yaw) {
    glm::quat turn = FromEuler({0, yaw, 0});
    std::vector<GltfWriter::Surface> surfaces(figure.Surfaces().begin(), figure.Surfaces().end());
    for (GltfWriter::Surface& surface : surfaces) {
        // A material's number holds only within its own writer, so the scene gets a copy and a new
        // number.
        surface.material = scene.AddMaterial(figure.MaterialOf(surface));
        for (size_t i = 0; i < surface.positions.size(); ++i) {
            // The sum of the four bones' matrices by weight; each point needs an entry in
            // influences.
            glm::mat4 move(0);
            for (size_t k = 0; k < 4; ++k)
                move += moves[surface.influences[i].bones[k]] * surface.influences[i].weights[int(k)];
            surface.positions[i] = place + turn * glm::vec3(move * glm::vec4(surface.positions[i], 1));
            surface.normals[i] = turn * glm::normalize(glm::mat3(move) * surface.normals[i]);
        }
        // The pose is now in the points themselves; bones would move them a second time.
        surface.influences.clear();
    }
    scene.AddMesh(scene.AddNode("dancer", -1, glm::vec3(0)), surfaces);
}

void AddShadow(GltfWriter& scene, glm::vec3 place) {
    // The middle lies under all 12 discs of alpha 0.06, which covers 1 - 0.94^12, about 52
    // percent; the outermost ring has 6.
    constexpr int RINGS = 12, CORNERS = 24;  // each ring darkens what the larger ones have darkened
    int material = scene.AddMaterial({"shadow", "Unlit 2side", {0.12f, 0.07f, 0.25f, 0.06f}, {}});
    std::vector<GltfWriter::Surface> rings;
    for (int ring = 1; ring <= RINGS; ++ring) {
        GltfWriter::Surface disc{.positions = {place}, .material = material};
        for (uint32_t i = 0; i < CORNERS; ++i) {
            float angle = glm::radians(360.f * float(i) / CORNERS), radius = 0.045f * float(ring);
            disc.positions.push_back(place + radius * glm::vec3(std::cos(angle), 0, std::sin(angle)));
            // Point 0 is the centre, and the remainder closes the circle: i = 23 gives 0, 24, 1.
            disc.corners.insert(disc.corners.end(), {0, 1 + i, 1 + (i + 1) % CORNERS});
        }
        disc.normals.assign(disc.positions.size(), {0, 1, 0});
        rings.push_back(std::move(disc));
    }
    scene.AddMesh(scene.AddNode("shadow", -1, glm::vec3(0)), rings);
}
