/*
 * Turns the rows of asset sheets into records of a name, a version and a path, and gathers them in
 * tables or lists. A row first passes through a row reader, and these differ in whether a row
 * without a name gives null, fails or is skipped. The record then goes into the result through
 * KeepFirst, where the first row of a name wins, or through the row's own Add. Nothing is kept
 * between calls; the icon reader adds to a table that its caller owns.
 */
#include "app/app_records.h"
#include "assets/address_records.h"
#include "avatar/model/look_types.h"
#include "core/rules/mode_records.h"
#include "core/sound/sound_effect.h"
#include "data/tables/binary_data_define.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "platform/device/culture.h"

namespace {

using Assets = XmlIO::Table<std::string, ABInfo>;

// Gives null for an empty asset name, before anything is allocated, and leaves it to the caller
// whether that is an error. Name and path go through ChangeSpecial, the version does not.
template <class Info>
std::shared_ptr<Info> ReadAddress(SheetRow& row) {
    if (row.Text("AssetName").empty()) return nullptr;
    auto info = std::make_shared<Info>();
    row("AssetName", info->AssetName, ChangeSpecial)("Version", info->Version)("Path", info->Path, ChangeSpecial);
    return info;
}

// For readers that can't do without it.
template <class Info = ABInfo>
std::shared_ptr<Info> NeedAddress(SheetRow& row) {
    std::shared_ptr<Info> info = ReadAddress<Info>(row);
    // Callers dereference the result without a check, so they rely on Fail not returning.
    if (!info) row.Fail("names no asset");
    return info;
}

// The first row of an asset counts.
void KeepFirst(Assets& assets, std::shared_ptr<ABInfo> info) {
    // emplace leaves an existing entry alone, so for a repeated name the new record is dropped
    // whole, with its version and path.
    assets.emplace(info->AssetName, info);
}

// A part of an avatar. On a web server its path may depend on the body type.
void AddPart(SheetRow& row, Assets& assets) {
    // Rows that are not preloaded, or that lack a file name or a version, are skipped silently
    // instead of failing the sheet.
    if (!XmlIO::IsPreload(row.Text("Preload")) || row.Text("strFileName").empty() || row.Text("Version").empty())
        return;
    auto info = std::make_shared<ABInfo>();
    row("strFileName", info->AssetName, ChangeSpecial)("Version", info->Version)("Path", info->Path, ChangeSpecial);
    if (info->Path.find("http://") != std::string_view::npos) {
        FIGURE figure = XmlIO::StringToFigure(row.Text("byClass"));
        // This is a range over the order of the enum, so an enumerator put between M1 and F4 would
        // count as a body type too. Outside the range the "(figure)" placeholder stays in the
        // path.
        if (figure >= FIGURE::M1 && figure <= FIGURE::F4)
            info->Path = Text::Replace(info->Path, "(figure)", EnumName(figure));
    }
    KeepFirst(assets, info);
}

}  // namespace

std::shared_ptr<ABInfo> XmlIO::ReadABInfo(SheetRow& row) {
    return ReadAddress<ABInfo>(row);
}

std::shared_ptr<CustomABInfo> XmlIO::ReadCustomABInfo(SheetRow& row) {
    std::shared_ptr<CustomABInfo> info = ReadAddress<CustomABInfo>(row);
    // Runtime is read only when there is a record to hold it; a row without a name stays null.
    if (info) row("Runtime", info->IsRuntimeAssetBundle);
    return info;
}

// The Type cell goes back through the reference. No version is read, so it keeps the value of a
// new ABInfo, and an empty name does not give null as it does in ReadABInfo.
std::shared_ptr<ABInfo> XmlIO::ReadNewABInfo(SheetRow& row, std::string& type) {
    auto info = std::make_shared<ABInfo>();
    auto lower = [](const std::string& text) { return Culture::ToLower(ChangeSpecial(text)); };
    row("AssetName", info->AssetName, lower)("Path", info->Path, lower)("Type", type);
    return info;
}

// The kind is the column prefix: "LIcon" reads LIcon_AssetName, LIcon_Version and LIcon_Path. The
// result is never null, even for an empty name.
std::shared_ptr<ABInfo> XmlIO::ReadIconInfo(SheetRow& row, const std::string& kind) {
    auto info = std::make_shared<ABInfo>();
    row(kind + "_AssetName", info->AssetName, ChangeSpecial);
    row(kind + "_Version", info->Version)(kind + "_Path", info->Path, ChangeSpecial);
    return info;
}

XmlIO::List<ABInfo_Notice> XmlIO::ReadNoticeLargeTextureTable(Xml xml) {
    List<ABInfo_Notice> notices;
    for (SheetRow row : Sheet(xml)) {
        // The record is appended first and then filled in place; the next line reaches the same
        // one through back().
        row("Index", notices.emplace_back(NeedAddress<ABInfo_Notice>(row))->index);
        row("Adress", notices.back()->Adress);
    }
    return notices;
}

XmlIO::List<ABInfo> XmlIO::ReadNoticeTextureTable(Xml xml) {
    List<ABInfo> notices;
    // A row without an asset puts a null pointer in the list, so the entries keep the positions of
    // their rows.
    for (SheetRow row : Sheet(xml)) notices.push_back(ReadABInfo(row));
    return notices;
}

XmlIO::Table<int, ABInfo> XmlIO::ReadTextureTable(Xml xml) {
    Table<int, ABInfo> textures;
    for (SheetRow row : Sheet(xml)) row.Add(textures, row.Get<int>("ID"), ReadABInfo(row));
    return textures;
}

Assets XmlIO::ReadFaceModelTable(Xml xml) {
    Assets models;
    // The key is the cell as written, while the name inside the record has been through
    // ChangeSpecial.
    for (SheetRow row : Sheet(xml)) row.Add(models, row.Text("AssetName"), ReadABInfo(row));
    return models;
}

XmlIO::Table<int, BGTextureInfo> XmlIO::ReadBGTexture(Xml xml) {
    return ReadKeyed<BGTextureInfo>(xml, &BGTextureInfo::id, [](SheetRow& row, BGTextureInfo& info) {
        row("ID", info.id)("Version", info.version)("Path", info.assetname)("Path", info.path);
        // StringToBGType takes the id as well, so the ID cell has to be read before this.
        info.mode = BinaryDataDefine::StringToBGType(row.Text("Mode"), info.id);
        row("byCondition", info.condition, BinaryDataDefine::StringToBGTextureMode);
    });
}

Assets XmlIO::ReadSharedTextureTable(Xml xml) {
    Assets textures;
    for (SheetRow row : Sheet(xml)) {
        std::shared_ptr<ABInfo> info = NeedAddress(row);
        // Key and record both get the lower-case name, so a lookup needs lower case; the path
        // keeps its case.
        info->AssetName = Culture::ToLower(info->AssetName);
        row.Add(textures, info->AssetName, info);
    }
    return textures;
}

Assets XmlIO::ReadABTable(Xml xml, const std::string& sheet) {
    Assets assets;
    for (SheetRow row : Sheet(xml, sheet)) KeepFirst(assets, NeedAddress(row));
    return assets;
}

XmlIO::Table<std::string, ParticleData> XmlIO::ReadParticleTable(Xml xml) {
    Table<std::string, ParticleData> particles;
    for (SheetRow row : Sheet(xml)) {
        std::shared_ptr<ABInfo> info = NeedAddress(row);
        // A repeated asset is passed over before its AddBip is read, but its row must still name
        // an asset.
        if (particles.contains(info->AssetName)) continue;
        auto particle = std::make_shared<ParticleData>();
        particle->abInfo = info;
        row("AddBip", particle->addBip);
        particles.emplace(info->AssetName, particle);
    }
    return particles;
}

XmlIO::Table<std::string, CustomABInfo> XmlIO::ReadUITable(Xml xml) {
    Table<std::string, CustomABInfo> screens;
    for (SheetRow row : Sheet(xml)) {
        std::shared_ptr<CustomABInfo> info = ReadCustomABInfo(row);
        if (!info) row.Fail("names no asset");
        screens.emplace(info->AssetName, info);
    }
    return screens;
}

// The preload test comes first, so a row that is not preloaded may lack an asset name without
// failing the sheet.
Assets XmlIO::ReadABTable_Music(Xml xml) {
    Assets songs;
    for (SheetRow row : Sheet(xml))
        if (IsPreload(row.Text("Preload"))) KeepFirst(songs, NeedAddress(row));
    return songs;
}

// Level is compared as text: only a cell of exactly "0" leaves the song out.
Assets XmlIO::ReadABTable_BubbleMusic(Xml xml) {
    Assets songs;
    for (SheetRow row : Sheet(xml))
        if (row.Text("Level") != "0") KeepFirst(songs, NeedAddress(row));
    return songs;
}

void XmlIO::ReadABTable_Icon(Xml xml, Assets& icons) {
    for (SheetRow row : Sheet(xml)) {
        std::string shared = row.Text("SharedIcon");
        if (Culture::ToLower(shared) == "x") continue;
        // A shared icon replaces the item's own file name. "hat" in SharedIcon gives the name
        // "hat_icon" and the path "/QuaveraM/(os)/itemicon/hat_icon", and all rows that share it
        // end up as one entry.
        std::string name = (shared.empty() ? ChangeSpecial(row.Text("strFileName")) : shared) + "_icon";
        int version = 1;
        row.IfFilled("Version", version);
        KeepFirst(icons, std::make_shared<ABInfo>(name, version, "/QuaveraM/(os)/itemicon/" + name));
    }
}

Assets XmlIO::ReadABTable_Char(Xml xml) {
    Assets parts;
    for (SheetRow row : Sheet(xml)) AddPart(row, parts);
    return parts;
}

Assets XmlIO::ReadABTable_Parts(Xml xml) {
    Assets parts;
    for (SheetRow row : Sheet(xml))
        if (StringToPartsType(row.Text("ePart")) != PARTS_TYPE::PART_FACE) AddPart(row, parts);
    return parts;
}

Assets XmlIO::ReadABTable_Stage(Xml xml, const std::string& sheet) {
    Assets assets;
    for (SheetRow row : Sheet(xml, sheet)) {
        std::shared_ptr<ABInfo> info = ReadABInfo(row);
        // A row without an asset, or with one that is already in the table, is passed over
        // together with its two icons.
        if (!info || assets.contains(info->AssetName)) continue;
        KeepFirst(assets, info);
        for (const char* kind : {"LIcon", "SIcon"}) {
            std::shared_ptr<ABInfo> icon = ReadIconInfo(row, kind);
            row.Add(assets, icon->AssetName, icon);
        }
    }
    return assets;
}

XmlIO::Table<int, ABInfo> XmlIO::ReadSoundEffectManager(Xml xml) {
    Table<int, ABInfo> effects;
    for (SheetRow row : Sheet(xml)) {
        std::string name;
        std::shared_ptr<ABInfo> info = ReadNewABInfo(row, name);
        // The key is computed from the Type cell, not from the asset name.
        row.Add(effects, SoundEffectKey(name), info);
    }
    return effects;
}
