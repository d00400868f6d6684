#pragma once
#include "platform/bundle/bundle_writer.h"

// An asset that is wanted, with everything that its maker may know. What doesn't stand here can't change what comes
// out, so an asset is made anew only when its order changes, or its maker's code.
struct AssetOrder {
    std::string path;  // as the tables have it: "/quaveram/(os)/itemicon/hat_icon"
    std::string kind;  // its folder: "itemicon"
    std::string name;  // in lower case and without "_icon": "hat"
    std::map<std::string, std::string> facts;
    std::string families;  // the folder of the drawings whose digest is among the facts

    std::string Fact(const std::string& fact) const {
        auto found = facts.find(fact);
        return found == facts.end() ? "" : found->second;
    }
    double Number(const std::string& fact) const { return std::strtod(Fact(fact).c_str(), nullptr); }
};

// Puts the asset into its bundle, under the order's name.
using AssetMaker = void (*)(const AssetOrder& order, BundleWriter& bundle);

namespace Makers {

// Pictures.
void Drawing(const AssetOrder& order, BundleWriter& bundle);
void Scenery(const AssetOrder& order, BundleWriter& bundle);  // a photograph of a place
void Portrait(const AssetOrder& order, BundleWriter& bundle);
void ItemIcon(const AssetOrder& order, BundleWriter& bundle);  // a photograph of its model
void FacePicture(const AssetOrder& order, BundleWriter& bundle);

// Things in the room.
void Clothes(const AssetOrder& order, BundleWriter& bundle);
void Face(const AssetOrder& order, BundleWriter& bundle);
void Prop(const AssetOrder& order, BundleWriter& bundle);
void Place(const AssetOrder& order, BundleWriter& bundle);
void Runner(const AssetOrder& order, BundleWriter& bundle);
void Motion(const AssetOrder& order, BundleWriter& bundle);
void Particles(const AssetOrder& order, BundleWriter& bundle);

// Sounds.
void Song(const AssetOrder& order, BundleWriter& bundle);
void Effect(const AssetOrder& order, BundleWriter& bundle);
std::vector<uint8_t> EffectClip(const std::string& name);

// From files.
void Screen(const AssetOrder& order, BundleWriter& bundle);

// A Bubble chart, as the play reads it. The order is the song's; difficulty 1 to 3.
std::vector<uint8_t> Chart(const AssetOrder& song, int difficulty);

}  // namespace Makers
