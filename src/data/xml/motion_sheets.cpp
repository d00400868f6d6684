/*
 * Turns the motion, emote, face and balloon sheets into tables of shared records. The helpers at
 * the top read the column groups that several sheets have in common: the clip, its asset, the
 * objects shown with it and a face. Most loaders build one record per row and file it under a body
 * type, a name or both; tables made by ForFigures hold their body types from the start, and
 * OfFigure rejects a row for another one. Balloons differ: their rows are gathered into frames,
 * types and balloons as the ids change, so the order of rows matters there.
 */
#include "avatar/animation/animation_records.h"
#include "avatar/model/avatar_records.h"
#include "data/catalogue/small_item_records.h"
#include "data/xml/binary_data_xml_load_custom.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "room/room_records.h"

namespace {

// ForFigures, TargetFigures and ReadFacialTable all go by this list, so a body type added here
// also needs its own pair of face columns in the facial sheet.
constexpr FIGURE Figures[] = {FIGURE::F2, FIGURE::F3, FIGURE::F4, FIGURE::M1, FIGURE::M3, FIGURE::M4};

// A map with an empty entry for each body type that has motions of its own.
template <class Map>
Map ForFigures() {
    Map map;
    for (FIGURE figure : Figures) map[figure];
    return map;
}

// Looks the body type up with find, not with [], because [] would quietly add an entry for a type
// the table wasn't made for. The return relies on row.Fail not coming back, since found is the end
// of the map in that case.
template <class Map>
auto& OfFigure(SheetRow& row, Map& map, FIGURE figure) {
    auto found = map.find(figure);
    if (found == map.end()) row.Fail("belongs to no body type with motions");
    return found->second;
}

void ClipColumns(SheetRow& row, AniInfo_Base& clip) {
    row("AnimatorString", clip.AnimatorString)("PlayTime", clip.PlayTime)("Loop", clip.IsLoop);
}

std::shared_ptr<ABInfo> ReadClipAsset(SheetRow& row) {
    auto info = std::make_shared<ABInfo>();
    row("AssetName", info->AssetName, ChangeSpecial)("Version", info->Version)("Path", info->Path, ChangeSpecial);
    return info;
}

// Leaves the body type to the callers, because some take it from the row and others already know
// it from their filter.
void MotionColumns(SheetRow& row, CharacterAniInfo& motion) {
    row("AniType", motion.AniType);
    ClipColumns(row, motion);
    motion.ABInfo = ReadClipAsset(row);
}

// The objects that are shown with a motion, as parallel lists with commas.
template <class Info>
void ReadObjects(SheetRow& row, Info& info) {
    // The lists belong together by index. With the names "cup, ,fan" and the versions "1,0,2", the
    // blank name is passed over but still counts, so cup gets version 1 and fan gets version 2.
    std::vector<std::string> names = Text::Split(row.Text("Obj_AssetName"), ',');
    std::vector<std::string> versions = Text::Split(row.Text("Obj_Version"), ',');
    std::vector<std::string> paths = Text::Split(row.Text("Obj_Path"), ',');
    // The bone column may be absent as a whole. Add_BipList is therefore either empty or exactly
    // as long as Obj_InfoList, and bones can be looked up by the object's index.
    bool hasBones = row.Has("Add_BIP");
    std::vector<std::string> bones;
    if (hasBones) bones = Text::Split(row.Text("Add_BIP"), ',');
    info.Obj_InfoList.clear();
    info.Add_BipList.clear();
    for (size_t i = 0; i < names.size(); ++i) {
        std::string_view name = Text::Trim(names[i]);
        if (name.empty()) continue;
        std::optional<int> version = i < versions.size() ? Culture::ParseInt(versions[i]) : std::nullopt;
        // Version, path and bone are checked before any of them is used, so lists that are too
        // short end in an error that names the object. A version that isn't a number counts as
        // missing too.
        if (!version || i >= paths.size() || (hasBones && i >= bones.size()))
            row.Fail(fmt::format("lacks what belongs to its object '{}'", name));
        info.Obj_InfoList.push_back(std::make_shared<ABInfo>(name, *version, ChangeSpecial(paths[i])));
        if (hasBones) info.Add_BipList.push_back(bones[i]);
    }
}

EMOTION_TYPE EmotionKind(std::string_view text) {
    using enum EMOTION_TYPE;
    return FromWord<EMOTION_TYPE>(text, {{"General", GENERAL},
                                         {"Special", SPECIAL},
                                         {"Together", TOGETHER},
                                         {"Function", FUNCTION},
                                         {"Shop", SHOP},
                                         {"Group", GROUP},
                                         {"Pet", PET}});
}

// Splits words joined by underscores: "F2_M3" gives F2 and M3. "ALL" gives the single entry
// FIGURE::NONE, so whoever uses the list has to treat NONE as everybody. A word that matches
// nothing adds nothing, and an empty text gives an empty list.
std::vector<FIGURE> TargetFigures(const std::string& text) {
    std::vector<FIGURE> figures;
    for (const std::string& word : Text::Split(text, '_')) {
        if (word == "ALL") figures.push_back(FIGURE::NONE);
        for (FIGURE figure : Figures)
            if (word == EnumName(figure)) figures.push_back(figure);
    }
    return figures;
}

std::shared_ptr<FacialAnimation> ReadFace(SheetRow& row, std::string_view name, std::string_view frames) {
    auto face = std::make_shared<FacialAnimation>();
    row(name, face->FacialType)(frames, face->Time);
    // Time first holds the number of frames from the cell and is then turned into seconds at 30
    // frames each: 45 becomes 1.5.
    face->Time *= 1 / 30.0f;  // seconds of a frame
    return face;
}

}  // namespace

// ---- Body motions

OrderedMap<FIGURE, XmlIO::Motions> XmlIO::ReadCharacterAniTable(Xml xml) {
    auto table = ForFigures<OrderedMap<FIGURE, Motions>>();
    for (SheetRow row : Sheet(xml)) {
        auto motion = std::make_shared<CharacterAniInfo>();
        row("byClass", motion->Figure, StringToFigure);
        MotionColumns(row, *motion);
        row.Add(OfFigure(row, table, motion->Figure), motion->AniType, motion);
    }
    return table;
}

XmlIO::Motions XmlIO::ReadCharacterAniTable(Xml xml, FIGURE figure) {
    Motions motions;
    for (SheetRow row : Sheet(xml)) {
        // Rows of other body types are left before their remaining cells are read, so a bad cell
        // there doesn't stop the loading of this figure.
        if (StringToFigure(row.Text("byClass")) != figure) continue;
        auto motion = std::make_shared<CharacterAniInfo>();
        motion->Figure = figure;
        MotionColumns(row, *motion);
        if (row.Has("Obj_AssetName")) ReadObjects(row, *motion);
        row.Add(motions, motion->AniType, motion);
    }
    return motions;
}

OrderedMap<FIGURE, OrderedMap<DualRideAniType, XmlIO::Motions>> XmlIO::ReadDualRideAnimation(Xml xml) {
    auto table = ForFigures<OrderedMap<FIGURE, OrderedMap<DualRideAniType, Motions>>>();
    for (SheetRow row : Sheet(xml)) {
        auto motion = std::make_shared<CharacterAniInfo>();
        row("byClass", motion->Figure, StringToFigure)("Frequency", motion->Frequency);
        MotionColumns(row, *motion);
        // The body type has to be in the table already, while the map for the Type is created by
        // [] when its first row arrives. Each pair of body type and Type has its own motions, so
        // the same AniType may appear in several of them.
        Motions& motions = OfFigure(row, table, motion->Figure)[StringToDualRideAniType(row.Text("Type"))];
        row.Add(motions, motion->AniType, motion);
    }
    return table;
}

// Picks one body type in one role and gives a flat table. Unlike the form for all of them, it also
// reads Multi and the objects, both of which a sheet may lack.
XmlIO::Motions XmlIO::ReadDualRideAnimation(Xml xml, FIGURE figure, DualRideAniType role) {
    Motions motions;
    for (SheetRow row : Sheet(xml)) {
        bool isOfRole = StringToDualRideAniType(row.Text("Type")) == role;
        if (StringToFigure(row.Text("byClass")) != figure || !isOfRole) continue;
        auto motion = std::make_shared<CharacterAniInfo>();
        motion->Figure = figure;
        row("Frequency", motion->Frequency);
        MotionColumns(row, *motion);
        if (row.Has("Multi")) row("Multi", motion->Multi);
        if (row.Has("Obj_AssetName")) ReadObjects(row, *motion);
        row.Add(motions, motion->AniType, motion);
    }
    return motions;
}

// ---- Emotes

XmlIO::Table<int, EmotionInfo> XmlIO::ReadEmotionTable(Xml xml) {
    // ReadKeyed files the emote under the member named here, so the function has to fill ID. The
    // columns read through Optional are kept apart from those that are read directly.
    return ReadKeyed<EmotionInfo>(xml, &EmotionInfo::ID, [](SheetRow& row, EmotionInfo& emote) {
        CELLS(row, emote, ID, EmotionName, Chat_Single, Chat_Single_Taget, Chat_Together, ServerSendSN, GroupName);
        row("Permanent", emote.Permanent, StringToBoolean)("EmotionStr", emote.EmotionStr, ChangeSpecial);
        row("enumParticle", emote.ParticleType)("bTogether", emote.isTogether);
        row("bUseAdultWithKid", emote.UseAdultWithKid)("iPremium", emote.IsPremiumEmotion)("AccID", emote.AccId);
        row("Type", emote.Type, EmotionKind);
        emote.ABInfo = ReadABInfo(row);
        row.Optional("Object_Type", emote.ObjType).Optional("CouplePose", emote.couplePoseId);
        row.Optional("ProfilePose", emote.ProfilePoseId);
        row.Optional("bSellEnable", emote.isShopListShow, StringToBoolean);
        row.Optional("UseCoupleShop", emote.UseCoupleShop, StringToBoolean);
    });
}

OrderedMap<FIGURE, XmlIO::Table<std::string, EmotionAniInfo>> XmlIO::ReadEmotionAniTable(Xml xml) {
    auto table = ForFigures<OrderedMap<FIGURE, Table<std::string, EmotionAniInfo>>>();
    // Emotes have motions for the one who receives them too.
    for (FIGURE figure : {FIGURE::F2T, FIGURE::F3T, FIGURE::F4T, FIGURE::M1T, FIGURE::M3T, FIGURE::M4T}) table[figure];
    for (SheetRow row : Sheet(xml)) {
        auto motion = std::make_shared<EmotionAniInfo>();
        row("ID", motion->ID)("byClass", motion->Figure, StringToFigure)("EmotionType", motion->EmotionType);
        ClipColumns(row, *motion);
        motion->ABInfo = ReadABInfo(row);
        ReadObjects(row, *motion);
        auto& motions = OfFigure(row, table, motion->Figure);
        // Logs the doubled EmotionType by itself, before row.Add is given the second motion with
        // that key.
        if (motions.contains(motion->EmotionType)) Log::Error("{}", motion->EmotionType);
        row.Add(motions, motion->EmotionType, motion);
    }
    return table;
}

XmlIO::Table<int, GroupAniInfo> XmlIO::ReadGroupAniTable(Xml xml) {
    return ReadKeyed<GroupAniInfo>(xml, &GroupAniInfo::ID, [](SheetRow& row, GroupAniInfo& board) {
        row("ID", board.ID)("GroupName", board.groupName)("Type", board.groupType);
        board.ABInfo = ReadABInfo(row);
        // Filled places are packed together, so an index in targetPosName isn't the number of the
        // column. With Pos1 and Pos3 filled and Pos2 empty, the name from Pos3 stands at index 1.
        for (const char* place : {"Pos1", "Pos2", "Pos3", "Pos4", "Pos5", "Pos6"})
            if (row.IsFilled(place)) board.targetPosName.push_back(row.Text(place));
    });
}

XmlIO::Table<std::string, ABInfo> XmlIO::ReadGroupAniTableTable(Xml xml) {
    return ReadSharedTextureTable(xml);  // the same columns and key
}

XmlIO::List<RareAniInfo> XmlIO::ReadRareAniTable(Xml xml, FIGURE figure) {
    List<RareAniInfo> effects;
    for (SheetRow row : Sheet(xml)) {
        std::string whose = row.Text("byClass");
        // "All" is compared first because it is no body type that StringToFigure should have to
        // know. The result is a list in the order of the sheet, so several effects may apply to
        // one figure.
        if (whose != "All" && StringToFigure(whose) != figure) continue;
        auto effect = std::make_shared<RareAniInfo>();
        effect->ABInfo = ReadABInfo(row);
        row("AddBip", effect->ADD_Bip)("Scale_BIP", effect->ScaleBIP)("Scale", effect->Scale);
        row("PlayTime", effect->PlayTime)("Type", effect->Type, [](const std::string& text) {
            return FromWord<RareAniType>(
                text, {{"AddObj", RareAniType::ADD_OBJ}, {"Animation", RareAniType::CHAR_ANIMATION}});
        });
        row.Optional("RemoveAccType", effect->RemoveAccType, StringToAccType);
        effects.push_back(effect);
    }
    return effects;
}

OrderedMap<std::string, XmlIO::List<CouplePoseAniInfo>> XmlIO::ReadCouplePoseTable(Xml xml) {
    OrderedMap<std::string, List<CouplePoseAniInfo>> poses;
    for (SheetRow row : Sheet(xml)) {
        auto pose = std::make_shared<CouplePoseAniInfo>();
        pose->ABInfo = std::make_shared<ABInfo>();
        CELLS(row, *pose->ABInfo, AssetName, Version, Path);
        CELLS(row, *pose, ServerSendSN, AniType, onLink);
        ClipColumns(row, *pose);
        row("byClass", pose->Figure, StringToFigure)("TargetFigure", pose->TargetFigure, TargetFigures);
        ReadObjects(row, *pose);
        // ClipColumns has to run before this, since it fills the AnimatorString used as the key.
        // Rows with the same string gather in one list, which lets a pose have separate entries
        // for different figures.
        poses[pose->AnimatorString].push_back(pose);
    }
    return poses;
}

// ---- Faces and balloons

OrderedMap<std::string, OrderedMap<FIGURE, XmlIO::List<FacialAnimation>>> XmlIO::ReadFacialTable(Xml xml) {
    using Faces = OrderedMap<FIGURE, List<FacialAnimation>>;
    OrderedMap<std::string, Faces> table;
    for (SheetRow row : Sheet(xml)) {
        // The emplace adds the prepared map for a new AniType and leaves an existing one alone, so
        // further rows of the same AniType add their faces to the earlier ones.
        Faces& faces = table.emplace(row.Text("AniType"), ForFigures<Faces>()).first->second;
        for (FIGURE figure : Figures) {
            std::string name = EnumName(figure) + "_FacialFileName";
            // The column names are built from the body type, such as F2_FacialFileName and
            // F2_Frame. A body type without a file name in this row gets no face from it.
            if (!row.Text(name).empty()) faces[figure].push_back(ReadFace(row, name, EnumName(figure) + "_Frame"));
        }
    }
    return table;
}

OrderedMap<std::string, OrderedMap<std::string, XmlIO::List<FacialAnimation>>> XmlIO::ReadRideFacialTable(Xml xml) {
    OrderedMap<std::string, OrderedMap<std::string, List<FacialAnimation>>> table;
    for (SheetRow row : Sheet(xml))
        table[row.Text("AniType")][row.Text("RideName")].push_back(ReadFace(row, "FacialFileName", "Frame"));
    return table;
}

OrderedMap<std::string, OrderedMap<std::string, XmlIO::List<FacialAnimation>>>
BinaryDataXmlLoadCustom::ReadRideFacialTable(std::string_view xml) {
    OrderedMap<std::string, OrderedMap<std::string, XmlIO::List<FacialAnimation>>> table;
    for (auto& [type, rides] : XmlIO::ReadRideFacialTable(xml))
        for (auto& [ride, faces] : rides) {
            // Ride names that differ only in capitals fall on one key here, so their faces are
            // joined in one list instead of one replacing the other. Lookups in this table need
            // the name in lower case.
            auto& list = table[type][Culture::ToLower(ride)];
            list.insert(list.end(), faces.begin(), faces.end());
        }
    return table;
}

OrderedMap<int, OrderedMap<int, XmlIO::List<BalloonAni>>> XmlIO::ReadBalloonAniTable(Xml xml) {
    OrderedMap<int, OrderedMap<int, List<BalloonAni>>> table;
    // The frames of a balloon's type follow each other. An id or a type of 0 counts as none yet.
    int balloon = 0, type = 0;
    OrderedMap<int, List<BalloonAni>> types;
    List<BalloonAni> frames;
    // Files the gathered frames under the current type and, when the balloon is done, its types
    // under the balloon. The type has to go first, because it belongs to the map that is then
    // handed on. The exchanges leave both containers empty for the next group.
    auto close = [&](const auto& add, bool isBalloonDone) {
        add(types, type, std::exchange(frames, {}));
        if (isBalloonDone) add(table, balloon, std::exchange(types, {}));
    };
    for (SheetRow row : Sheet(xml)) {
        auto frame = std::make_shared<BalloonAni>();
        int nextBalloon = row.Get<int>("BalloonID"), nextType = row.Get<int>("BalloonType");
        row("BalloonFileName", frame->fileName)("Frame", frame->frame);
        bool isNewBalloon = balloon != 0 && nextBalloon != balloon;
        // Has to run before the new frame is added, while balloon and type still name the old
        // group. For the rows 1/1, 1/1, 1/2, 2/1 (balloon/type), the third closes type 1 with two
        // frames, and the fourth closes type 2 and with it balloon 1.
        if (isNewBalloon || (type != 0 && nextType != type))
            close([&](auto& map, int key, auto value) { row.Add(map, key, std::move(value)); }, isNewBalloon);
        frames.push_back(frame);
        balloon = nextBalloon;
        type = nextType;
    }
    // Inside the loop a group is closed by the first row of the next one, so the last group is
    // still open here. No row is left to report a doubled key, hence the plain SheetError.
    close(
        [](auto& map, int key, auto value) {
            if (!map.emplace(key, std::move(value)).second) throw SheetError("a balloon or its type comes back");
        },
        true);
    return table;
}
