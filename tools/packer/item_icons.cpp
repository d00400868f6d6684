/*
 * Draws an item's picture: a drawing of 116 pixels goes 6 pixels into an icon of 128, which leaves
 * 6 on each side for the rim that Sticker adds. A name with "_face_" gets a round cut of its flat
 * face picture. For other names a model is built, from the Wardrobe or the Props, and
 * photographed.
 */
#include "packer/clothes.h"
#include "packer/collage.h"
#include "packer/photo.h"
#include "packer/props.h"
#include "packer/solid.h"

// The features alone, as large as they fit: on a head, one face looks like the other.
static Image FaceAlone(const std::string& name) {
    constexpr int SIZE = 116;
    constexpr float LEFT = 48, BOTTOM = 14, SPAN = 160;  // in the picture of a face
    Image face = Image::Decode(Wardrobe::FacePicture(name), name), icon(SIZE, SIZE);
    float scale = float(face.width) / 256;
    for (int y = 0; y < SIZE; ++y)
        for (int x = 0; x < SIZE; ++x) {
            glm::vec2 at = glm::vec2(float(x) + 0.5f, float(y) + 0.5f) / float(SIZE);
            // How many pixels the point lies inside the circle that fills the icon. Corners are
            // skipped, and the outermost pixel fades: an edge of 0.3 gives an alpha of 0.3.
            float edge = (0.5f - glm::distance(at, glm::vec2(0.5f))) * float(SIZE);
            if (edge <= 0) continue;
            glm::ivec2 from((glm::vec2(LEFT, BOTTOM) + at * SPAN) * scale);
            icon.Set(x, y,
                     face.Get(std::min(from.x, face.width - 1), std::min(from.y, face.height - 1))
                         .WithAlpha(std::min(edge, 1.f)));
        }
    return icon;
}

void Makers::ItemIcon(const AssetOrder& order, BundleWriter& bundle) {
    Image icon(128, 128);
    if (size_t face = order.name.find("_face_"); face != order.name.npos) {
        Put(icon, FaceAlone(order.name), 6, 6);
        return bundle.Add("picture", order.name, Sticker(icon).ToPng());
    }
    GltfWriter model;
    Photo photo{116, 116};
    if (Wardrobe::Has(order)) {
        GltfWriter figure;
        FigureStyle style = Wardrobe::Dress(order, figure, true);
        // The first surface speaks for the whole figure. AddDancer reads four bones for each
        // point, so a figure without influences has to be photographed as it is.
        if (figure.Surfaces()[0].influences.empty())
            model = std::move(figure);
        else
            AddDancer(model, figure, style, order.name.find("set_") == order.name.npos ? "Stand1" : "Dance1", 0.1f,
                      {0, 0, 0}, 0);
    } else {
        Props::Make(order).AddTo(model, order.name);
    }
    Put(icon, photo.Take(model), 6, 6);
    bundle.Add("picture", order.name, Sticker(icon).ToPng());
}
