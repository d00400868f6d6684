/*
 * Reads the sheets of what an avatar wears (parts, accessories and sets) and the sheet of bone
 * scales. The three wearable readers first run WearableColumns, which fills the fields they share,
 * and then add their own columns; these come second because some of them overwrite or use what it
 * set, such as the version and the preload flag. Parts that are faces also go through AddFaces,
 * which fills a second map, owned by the caller, with the face textures. The words in the cells
 * are turned into enums by the converters of XmlIO.
 */
#include "data/catalogue/item_records.h"
#include "data/catalogue/small_item_records.h"
#include "data/xml/sale_columns.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"

namespace {

using Faces = OrderedMap<std::string, XmlIO::List<ABInfo_Face>>;

// The expressions of an animated face whose "Facial_Texture" cell is empty. AddFaces appends each
// to the animation's file name, so the spelling here is part of an asset's name.
constexpr const char* DefaultExpressions[] = {
    "normal",     "angry_cry",       "angry_huk",     "angry_normal", "angry_small", "cry_small",
    "cry_big",    "cry_normal",      "normal_blink",  "ridicule1",    "ridicule2",   "shy_close1",
    "shy_close2", "shy_open",        "smile_big",     "smile_normal", "smile_small", "twinkle",
    "wink_big",   "wink_normal",     "haughty1",      "haughty2",     "haughty3",    "bored",
    "bomb",       "heart_eye_small", "heart_eye_big", "boggle1",      "boggle2"};

// Narrower than XmlIO::StringToBoolean: "1" and "true" are not a yes here.
bool IsYes(const std::string& text) {
    return Culture::ToLower(text) == "yes";
}

// Gives the conversion a plain signature, so that it can be handed to a row as a cell's converter.
std::string ToLowerCase(const std::string& text) {
    return Culture::ToLower(text);
}

// One clip, or all seven of them, with two more that may follow.
void ReadClips(SheetRow& row, std::string_view cell, std::span<SharedText* const, 9> clips, size_t firstInLowerCase) {
    std::vector<std::string> names = Text::Split(row.Text(cell), ',');
    // One name is fine and so are seven or more, but two to six would leave it open which clips
    // are meant.
    if (names.size() > 1 && names.size() < 7) row.Fail(fmt::format("has too few clips in the cell '{}'", cell));
    // Names beyond the ninth are ignored, and clips without a name keep their value. With
    // firstInLowerCase at 7, names 0 to 6 stay as written and 7 and 8 go into lower case; with 0,
    // all of them do.
    for (size_t i = 0; i < std::min(names.size(), clips.size()); ++i)
        *clips[i] = i < firstInLowerCase ? names[i] : Culture::ToLower(names[i]);
}

// For "hat" the asset is "hat_icon", and the path ends in the same name.
std::shared_ptr<ABInfo> IconAddress(const std::string& file, int version) {
    return std::make_shared<ABInfo>(file + "_icon", version, "/QuaveraM/(os)/itemicon/" + file + "_icon");
}

// The cell reads "icon|action icon". It needs the item's version, so SetVersion has to come first.
void ReadIcons(SheetRow& row, ItemInfo& item, const std::string& fileName) {
    std::vector<std::string> shared = Text::Split(row.Text("SharedIcon"), '|');
    // Only a wholly empty cell falls back to the item's own file. "|b" splits into two pieces, so
    // it sets the action icon and leaves the ordinary one alone.
    if (shared.size() == 1 && shared[0].empty()) shared[0] = fileName;
    if (!shared[0].empty()) {
        item.FileName = shared[0];
        item.IconABInfo = IconAddress(shared[0], item.Version());
    }
    if (shared.size() > 1 && !shared[1].empty()) item.IconActionAbInfo = IconAddress(shared[1], item.Version());
}

// What parts, accessories and sets have in common.
struct WearableRules {
    // Where the asset lies when the row has no "Path"; the file name is appended directly, so this
    // ends in a slash.
    const char* folder;
    size_t clipsInTheirCase;  // the clip names after those go into lower case
};

template <class Item>
void WearableColumns(SheetRow& row, Item& item, const WearableRules& rules) {
    std::string fileName = row.Text("strFileName");
    item.SetAssetName(fileName);
    // Stays 1 when the "Version" cell is empty.
    int version = 1;
    row.IfFilled("Version", version);
    item.SetVersion(version);
    std::string path = ChangeSpecial(row.Text("Path"));
    item.SetPath(path.empty() ? rules.folder + fileName : path);

    row("iItemSN", item.ID)("iItem_Group", item.ItemGroup);
    SaleColumns(row, item);
    row("AniFilename", item.AniFilename);
    row("SharedTexture", item.SharedTexture,
        [](const std::string& text) { return XmlIO::StringToShaderdTextureNames(Culture::ToLower(text)); });
    // "0" is treated like an empty cell and leaves the record's own speed in place. The comparison
    // is by text, so "0.0" would be stored as a speed.
    if (row.Text("fSpeedRate") != "0") row.IfFilled("fSpeedRate", item.SpeedRate);
    row("Preload", item.IsPreLoad, XmlIO::IsPreload)("bTradeEnable", item.IsTradeEnable, XmlIO::StringToBoolean);
    row("byDay", item.Day)("byMonth", item.Month)("wYear", item.Year);
    row("bSaleEnable", item.IsSaleEnable, XmlIO::StringToBoolean);
    ReadIcons(row, item, fileName);

    // The order is that of the names in the cell, by position: three idles, begin, walk, end, then
    // three specials. Moving an entry gives clips to the wrong motion.
    SharedText* clips[] = {&item.AniFileNameIdle,    &item.AniFileNameIdle2,    &item.AniFileNameIdle3,
                           &item.AniFileNameBegin,   &item.AniFileNameWalk,     &item.AniFileNameEnd,
                           &item.AniFileNameSpecial, &item.AniFileNameSpecial2, &item.AniFileNameSpecial3};
    SharedText* activeClips[] = {
        &item.ActionOn_AniFileNameIdle,    &item.ActionOn_AniFileNameIdle2,    &item.ActionOn_AniFileNameIdle3,
        &item.ActionOn_AniFileNameBegin,   &item.ActionOn_AniFileNameWalk,     &item.ActionOn_AniFileNameEnd,
        &item.ActionOn_AniFileNameSpecial, &item.ActionOn_AniFileNameSpecial2, &item.ActionOn_AniFileNameSpecial3};
    // Parts and sets keep the case of their first seven clips and accessories of none; the clips
    // for a switched-on action always go into lower case.
    ReadClips(row, "strAniClipNameList", clips, rules.clipsInTheirCase);
    ReadClips(row, "strAniClipNameList_ActionOn", activeClips, 0);

    // This one cell feeds three things: the gender and the shop's filter here, and the category in
    // the readers that call this.
    std::string style = row.Text("ePart_eGender_ePart_Style");
    item.IsStyleGenderMALE = XmlIO::StringToStyleGender(style);
    item.ItemFilterType = XmlIO::StringToStyle(style);
    row("eColor", item.ColorFillter, XmlIO::StringToColorFillter);
    // Names end with their colour: "Skirt (Red)".
    std::string_view name = item.ItemName;
    // Just a check, which logs and changes nothing. "Skirt (Red)" loses its ")" and splits at "("
    // into "Skirt " and "Red", and the second piece is compared with the colours read above.
    if (name.find(')') != std::string_view::npos) {
        std::vector<std::string> parts = Text::Split(Text::Replace(name, ")", ""), '(');
        if (parts.size() > 1 && !XmlIO::CompareItemNameToColorFillter(parts[1], item.ColorFillter))
            Log::Warning("해당아이템의 이름이 필터와 틀림: {}", name);
    }
}

// The cell is in hundredths and gets 0.2 on top, so 50 gives 0.7. The fallback is returned as it
// is, without that addition.
float ReadNametagHeight(SheetRow& row, float otherwise) {
    if (row.Text("Nametag_Height").empty()) return otherwise;
    return row.Get<float>("Nametag_Height") / 100 + 0.2f;
}

// Lists the textures of one face under a key. Needs AniFilename, the version and IsPreLoad, so
// WearableColumns must have run on the item.
void AddFaces(SheetRow& row, PartsInfo& item, Faces& faces) {
    std::string file = row.Text("strFileName"), premium = row.Text("PremiumFace_AniType");
    std::string expressions = row.Text("Facial_Texture");
    item.SharedMesh = Text::Trim(row.Text("SharedMesh"));
    item.PremiumFacialAniType = Text::Trim(premium);
    item.PremiumFixedFace = Text::Trim(file);

    // The asset name of each texture, and the expression that it shows.
    std::vector<std::pair<std::string, std::string>> textures;
    std::string key = file;
    if (!premium.empty()) {
        // A premium face names its textures in full, so each name serves as both asset and
        // expression, under the key of the face's file.
        for (const std::string& name : Text::Split(row.Text("PremiumFace_Texture"), '/'))
            textures.push_back({name, name});
    } else if (item.AniFilename.empty()) {
        // A face without an animation is a single texture with a single expression.
        textures.push_back({file, "normal"});
    } else {
        // Animated faces are filed under the animation's name, which also starts each texture's
        // name: "f01_" with the expressions "normal/bored" gives "f01_normal" and "f01_bored".
        key = item.AniFilename;
        if (expressions.empty())
            for (const char* name : DefaultExpressions) textures.push_back({key + name, name});
        else
            for (const std::string& name : Text::Split(expressions, '/')) textures.push_back({key + name, name});
    }

    // The list goes into the map empty and is filled through the reference.
    XmlIO::List<ABInfo_Face>& list = row.Add(faces, key, XmlIO::List<ABInfo_Face>());
    for (const auto& [asset, expression] : textures) {
        list.push_back(std::make_shared<ABInfo_Face>(asset, item.Version(), row.Text("Path") + asset));
        list.back()->FaceName = expression;
        list.back()->IsPreLoad = item.IsPreLoad;
        list.back()->PremiumFace = premium;
    }
}

void AccessoryColumns(SheetRow& row, AccessoryInfo& item) {
    WearableColumns(row, item, {"/quaveram/(os)/Acc/", 0});
    // Reads "AniFilename" again, as WearableColumns has stored it in the sheet's own case.
    row("AniFilename", item.AniFilename, ToLowerCase)("ePart", item.Type, XmlIO::StringToAccType);
    row("ePart_eGender_ePart_Style", item.Category, XmlIO::StringToCategory_Acc);
    row("Emotion_Composition", item.EmotionComposition, IsYes).Text("SharedMesh");
    // Overrules the "Preload" cell, so it has to follow both WearableColumns and the reading of
    // the type.
    if (item.Type == ACCESSORY_TYPE::BALLOON) item.IsPreLoad = false;
    // The default depends on the type, which must be known by now: things worn on the head raise
    // the nametag.
    item.NametagHeight = ReadNametagHeight(row, XmlIO::GetDefaultNametagHeight(item.Figure, item.Type));
    row("iPremium", item.Premium, [](const std::string& text) { return FromWord<int>(text, {{"1", 1}, {"2", 2}}); });
    row("onLink", item.OnLink, ToLowerCase)("Front_Fix", item.Front_Fix, IsYes);
    row("UseBlending", item.UseBlending, XmlIO::StringToBoolean).IfFilled("Linked", item.LinkedItem);
    row("AddParticle_ParticleName", item.AddParticle_ParticleName)("AddParticle_BipName", item.AddParticle_BipName);
    row.IfFilled("StartAngle", item.StartAngle).Optional("ProfileCamPos", item.ProfileCamPos);
    row.Optional("BalloonDepth", item.BalloonDepth).IfFilled("FixedScale", item.FixedScale);
    item.IsFixedScale = row.IsFilled("FixedScale");

    // A percentage, so 35 becomes 0.35; an empty cell gives 0.
    int percent = 0;
    row.IfFilled("Blend_Per", percent);
    item.SkinBlendValue = float(percent) / 100;
    if (!row.Text("None_Bip_Add_Pos").empty()) {
        std::vector<float> place = row.Numbers("None_Bip_Add_Pos", 3);
        item.NoneBipAddPosX = place[0];
        item.NoneBipAddPosY = place[1];
        item.NoneBipAddPosZ = place[2];
    }

    std::string fixed = row.Text("FixedPos");
    // What follows concerns fixed accessories alone. A column that others need too has to be read
    // above this line.
    if (fixed.empty()) return;
    std::string bone = row.Text("BoneFilename");
    // Cuts blanks at the end. If there is nothing else, find_last_not_of gives npos, which plus 1
    // wraps to 0 and leaves an empty name.
    item.BoneFile = bone.substr(0, bone.find_last_not_of(" \t\r\n") + 1);
    // Without exactly three values the item keeps its bone but isn't marked as fixed, and the row
    // is still accepted.
    if (std::ranges::count(fixed, ',') != 2) return;
    // Measured in hundredths, with the axes of the tool that models are made with.
    std::vector<float> place = row.Numbers("FixedPos", 3);
    // The second and third values change places, and x and z change sign: "100,200,300" becomes x
    // -1, y 3, z -2.
    item.FixedPosx = place[0] * -0.01f;
    item.FixedPosy = place[2] * 0.01f;
    item.FixedPosz = place[1] * -0.01f;
    item.IsFixedPos = true;
}

}  // namespace

XmlIO::Table<int, PartsInfo> XmlIO::ReadPartsItemTable(Xml xml, Faces& faces) {
    Table<int, PartsInfo> items;
    Sheet sheet(xml);
    // Cleared after the Sheet is built, so if building it throws, the caller keeps the faces it
    // had.
    faces.clear();
    for (SheetRow row : sheet) {
        auto item = std::make_shared<PartsInfo>();
        WearableColumns(row, *item, {"/quaveram/(os)/Parts/", 7});
        row("ePart", item->Type, StringToPartsType)("ItemAni_Unuse", item->ItemAni_Unuse);
        row("ePart_eGender_ePart_Style", item->Category, StringToCategory_Parts);
        row("Emotion_Composition", item->EmotionComposition, IsYes);
        // The values are dropped here; AddFaces reads these cells once more for the rows that are
        // faces.
        for (const char* cell : {"PremiumFace_AniType", "Facial_Texture", "SharedMesh"}) row.Text(cell);
        if (item->Type == PARTS_TYPE::PART_FACE) AddFaces(row, *item, faces);
        item->NametagHeight = ReadNametagHeight(row, GetDefaultNametagHeight(item->Figure));
        row.Add(items, item->ID, item);
    }
    return items;
}

XmlIO::Table<int, AccessoryInfo> XmlIO::ReadAccItemTable(Xml xml) {
    return ReadKeyed<AccessoryInfo>(xml, &AccessoryInfo::ID, AccessoryColumns);
}

XmlIO::Table<int, SetInfo> XmlIO::ReadSetItemTable(Xml xml) {
    return ReadKeyed<SetInfo>(xml, &SetInfo::ID, [](SheetRow& row, SetInfo& item) {
        WearableColumns(row, item, {"/quaveram/(os)/set/", 7});
        std::vector<std::string> parts = Text::Split(row.Text("eParts"), ',');
        // The flags stand for head, face, tunic, pants and shoes, in the order that
        // StringToSetType takes them. Further entries are ignored.
        if (parts.size() < 5) row.Fail("doesn't say which parts the set covers");
        item.Type = StringToSetType(parts[0], parts[1], parts[2], parts[3], parts[4]);
        row("ePart_eGender_ePart_Style", item.Category, StringToCategory_Set);
        row("Emotion_Composition", item.Emotion_Composition, IsYes).Text("SharedMesh");
        item.NametagHeight = ReadNametagHeight(row, GetDefaultNametagHeight(item.Figure));
    });
}

XmlIO::List<ScaleItemData> XmlIO::ReadScaleItemData(Xml xml) {
    return ReadList<ScaleItemData>(xml, [](SheetRow& row, ScaleItemData& item) {
        row("ItemNO", item.ItemNO)("eGender", item.eGender, StringToGender)("byClass", item.Figure, StringToFigure);
        const std::pair<const char*, std::vector<float>*> bones[] = {{"Bip", &item.Bip},
                                                                     {"SPINE", &item.SPINE},
                                                                     {"Lthigh", &item.L_thigh},
                                                                     {"Lcalf", &item.L_calf},
                                                                     {"Lfoot", &item.L_foot},
                                                                     {"Rthigh", &item.R_thigh},
                                                                     {"RCALF", &item.R_calf},
                                                                     {"RFOOT", &item.R_foot},
                                                                     {"SPINE1", &item.SPINE1},
                                                                     {"NECK", &item.NECK},
                                                                     {"HEAD", &item.HEAD},
                                                                     {"LCLAVICLE", &item.L_CLAVICLE},
                                                                     {"LUPPERARM", &item.L_UPPERARM},
                                                                     {"LFOREARM", &item.L_FOREARM},
                                                                     {"RCLAVICLE", &item.R_CLAVICLE},
                                                                     {"RUPPERARM", &item.R_UPPERARM},
                                                                     {"RFOREARM", &item.R_FOREARM}};
        // Three numbers parted by underscores, so "1_1.2_1" gives 1, 1.2 and 1.
        for (const auto& [cell, scale] : bones) *scale = row.Numbers(cell, 3, '_');
    });
}
