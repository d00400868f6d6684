#include "packer/clothes.h"
#include "packer/collage.h"
#include "packer/photo.h"
#include "packer/props.h"
#include "packer/solid.h"

void Makers::ItemIcon(const AssetOrder& order, BundleWriter& bundle) {
    GltfWriter model;
    Photo photo{116, 116};
    if (Wardrobe::Has(order)) {
        GltfWriter figure;
        FigureStyle style = Wardrobe::Dress(order, figure, true);
        if (figure.Surfaces()[0].influences.empty())
            model = std::move(figure);
        else
            AddDancer(model, figure, style, order.name.find("set_") == order.name.npos ? "Stand1" : "Dance1", 0.1f,
                      {0, 0, 0}, 0);
    } else {
        Props::Make(order).AddTo(model, order.name);
    }
    Image icon(128, 128);
    Put(icon, photo.Take(model), 6, 6);
    bundle.Add("picture", order.name, Sticker(icon).ToPng());
}
