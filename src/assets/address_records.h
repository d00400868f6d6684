#pragma once
#include "data/tables/shared_text.h"

// Where an asset lies. Rows share their addresses, and loading writes the version and CRC it found into them.
struct ABInfo {
    ABInfo() = default;
    ABInfo(SharedText assetName, int version, SharedText path)
        : AssetName(std::move(assetName)), Version(version), Path(std::move(path)) {}

    SharedText AssetName;
    int Version = 0;
    SharedText Path;  // "(os)" in it stands for the platform's folder
    uint32_t CRC = 0;
    SharedText KeyNote;
    bool isDecrypted = false;  // loaded as a scrambled bundle
};

// A page of the notice window, with the web page that it opens.
struct ABInfo_Notice : ABInfo {
    ABInfo_Notice() = default;
    ABInfo_Notice(SharedText assetName, int version, SharedText path, std::string adress, int index)
        : ABInfo(std::move(assetName), version, std::move(path)), Adress(std::move(adress)), index(index) {}

    std::string Adress;
    int index = 0;
};

// One texture of a face.
struct ABInfo_Face : ABInfo {
    using ABInfo::ABInfo;

    SharedText FaceName;
    bool IsPreLoad = false;
    SharedText PremiumFace;
};

struct CustomABInfo : ABInfo {
    using ABInfo::ABInfo;

    bool IsRuntimeAssetBundle = false;
};

// An entry of a bundle list.
struct BundleInfo {
    std::string path;
    std::string name;
    int version = 0;
    uint32_t crc = 0;
};
