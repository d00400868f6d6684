/*
 * Reads dance sheets into DanceInfo records, each holding one or two animation clips, and groups
 * them by dance type. One family of readers keeps a list per type in sheet order, the other a
 * table per type with the figure as inner key. Both depend on SetInfo having run first, because
 * the type it leaves in the record decides the group. A separate reader gives clip lengths by
 * lower-case name.
 */
#include "avatar/animation/animation_records.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "platform/device/culture.h"

namespace {

// The name is a whole column name, the prefix only the start of one: "Left" reads LeftVersion and
// LeftPath, "Small_" reads Small_Version and Small_Path.
std::shared_ptr<ABInfo> ReadDanceClip(SheetRow& row, const std::string& name, const std::string& prefix) {
    auto clip = std::make_shared<ABInfo>();
    row(name, clip->AssetName, ChangeSpecial)(prefix + "Version", clip->Version);
    row(prefix + "Path", clip->Path, ChangeSpecial);
    return clip;
}

// The full clip is "Nomal", the one for small figures "Small". Both are known by the first one's name.
std::shared_ptr<DanceInfo> ReadDance(SheetRow& row, const std::string& kind = "Nomal") {
    auto dance = std::make_shared<DanceInfo>();
    dance->SetInfo(row.Get<int>("SN"), row.Get<int>("ID"), row.Text("Nomal"), ReadDanceClip(row, kind, kind + "_"));
    return dance;
}

XmlIO::Dances ReadTempoDances(std::string_view xml, const std::string& kind) {
    XmlIO::Dances dances;
    for (SheetRow row : Sheet(xml)) {
        std::shared_ptr<DanceInfo> dance = ReadDance(row, kind);
        row("Standard_Bpm", dance->m_StandardBPM);
        dances[dance->m_Type].push_back(dance);
    }
    return dances;
}

void AddFigureDance(SheetRow& row, XmlIO::FigureDances& dances, std::shared_ptr<ABInfo> left,
                    std::shared_ptr<ABInfo> right) {
    auto dance = std::make_shared<DanceInfo>();
    try {
        // The figure is parsed inside the try as well, so an invalid_argument from it or from
        // SetInfo is reported through the row it came from.
        dance->SetInfo(row.Text("Type"), XmlIO::StringToFigure(row.Text("Figure")), std::move(left), std::move(right));
    } catch (const std::invalid_argument& error) {
        row.Fail(error.what());
    }
    row.Add(dances[dance->m_Type], dance->m_Figure, dance);
}

}  // namespace

OrderedMap<std::string, float> XmlIO::ReadDanceLength(Xml xml) {
    OrderedMap<std::string, float> lengths;
    for (SheetRow row : Sheet(xml)) {
        float length = 0;
        // An empty cell leaves the length at 0, and the clip still gets an entry.
        row.IfFilled("Length", length);
        row.Add(lengths, Culture::ToLower(row.Text("AssetName")), length);
    }
    return lengths;
}

XmlIO::Dances XmlIO::ReadDanceTable(Xml xml) {
    return ReadTempoDances(xml, "Nomal");
}

XmlIO::Dances XmlIO::ReadDance_SmallTable(Xml xml) {
    return ReadTempoDances(xml, "Small");
}

XmlIO::FigureDances XmlIO::ReadDance_General(Xml xml) {
    FigureDances dances;
    for (SheetRow row : Sheet(xml)) {
        auto right = std::make_shared<ABInfo>();
        // Version 0 means there is no right clip. The dance then gets an empty record, not a null
        // pointer, unlike the dances of ReadDance_Once.
        if (row.Get<int>("RightVersion") != 0) right = ReadDanceClip(row, "RightAssetName", "Right");
        AddFigureDance(row, dances, ReadDanceClip(row, "LeftAssetName", "Left"), right);
    }
    return dances;
}

XmlIO::FigureDances XmlIO::ReadDance_Once(Xml xml) {
    FigureDances dances;
    for (SheetRow row : Sheet(xml)) {
        std::shared_ptr<ABInfo> clip = ReadDanceClip(row, "LeftAssetName", "Left");
        // Overwrites the name that ReadDanceClip passed through ChangeSpecial; the path stays
        // converted.
        row("LeftAssetName", clip->AssetName);  // as it stands
        AddFigureDance(row, dances, clip, nullptr);
    }
    return dances;
}

void XmlIO::ReadDance_GenderTable(Xml xml, Dances& male, Dances& female) {
    // Both tables belong to the caller, so what they held before is dropped instead of being mixed
    // with the new rows.
    male.clear();
    female.clear();
    for (SheetRow row : Sheet(xml)) {
        std::shared_ptr<DanceInfo> dance = ReadDance(row);
        // Anything but exactly "Male", an empty cell included, counts as female.
        dance->m_Gender = row.Text("Gender") == "Male" ? GENDER::MALE : GENDER::FEMALE;
        (dance->m_Gender == GENDER::MALE ? male : female)[dance->m_Type].push_back(dance);
    }
}

XmlIO::FigureDances XmlIO::ReadFailDanceTable(Xml xml) {
    FigureDances dances;
    for (SheetRow row : Sheet(xml)) {
        std::shared_ptr<DanceInfo> dance = ReadDance(row);
        row.Add(dances[dance->m_Type], StringToFigure(row.Text("Figure")), dance);
    }
    return dances;
}
