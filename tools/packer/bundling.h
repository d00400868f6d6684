#pragma once
#include "packer/asset_order.h"

// Has the maker fill a bundle, and gives the file as it is served.
std::vector<uint8_t> MakeBundle(const AssetOrder& order, AssetMaker make, bool isScrambled);
// Of everything that this file depends on: the order and the maker's code.
std::string BundleDigest(const AssetOrder& order, AssetMaker make, bool isScrambled);

// Written by the build.
struct MakerDigest {
    AssetMaker make;
    const char* digest;
};
extern const std::vector<MakerDigest> MAKER_DIGESTS;
