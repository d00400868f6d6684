/*
 * Turns the sheets that hold wording and its look into records: texts by ID, word lists, titles,
 * tooltips, tutorial steps, season colours and balloons. Each reader walks the rows of a Sheet,
 * pulls cells by column name and puts the result into the list or map that it returns, so nothing
 * is kept between calls. ReadTextTable_Local differs in its input, as it opens a builtin file
 * itself instead of taking the XML. Balloons take the longest path: BalloonColumns calls
 * BalloonSizeColumns once for each size, and that calls ReadTriple for the positions.
 */
#include "app/app_records.h"
#include "avatar/model/avatar_records.h"
#include "data/catalogue/small_item_records.h"
#include "data/xml/binary_data_xml_load_custom.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "diag/debug.h"
#include "lobby/tutorial/tutorial_records.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"

namespace {

// A language other than KOREA gets the English column, so a new one needs its own case here.
const char* ColumnOf(XmlIO::Language language) {
    return language == XmlIO::Language::KOREA ? "KOREA" : "ENGLISH";
}

// Empty cells stay in the result, so that an entry's index is that of its row. ReadAbusiveLang
// strips them from its own list afterwards.
std::vector<std::string> ReadTexts(std::string_view xml, std::string_view cell) {
    std::vector<std::string> texts;
    for (SheetRow row : Sheet(xml)) texts.push_back(row.Text(cell));
    return texts;
}

// As 0xRRGGBBAA, with or without the "0x".
uint32_t ReadColor(SheetRow& row, std::string_view cell) {
    std::string text = row.Text(cell), digits = text;
    if (digits.starts_with("0x") || digits.starts_with("0X")) digits.erase(0, 2);
    // Tested before the zeros are cut: "00" is a valid colour but has no digits left after that,
    // and strtoul then gives 0 for the empty text.
    bool isHex = !digits.empty() && std::ranges::all_of(digits, [](unsigned char digit) { return isxdigit(digit); });
    // Leading zeros don't count towards the limit of eight digits, which keeps the value within 32
    // bits: "0x00FF8040FF" is read as FF8040FF.
    digits.erase(0, std::min(digits.find_first_not_of('0'), digits.size()));
    if (!isHex || digits.size() > 8) row.Fail(fmt::format("has '{}' instead of a colour", text));
    return uint32_t(std::strtoul(digits.c_str(), nullptr, 16));
}

// One of a balloon's three sizes.
struct BalloonSize {
    int number;
    // This and the members below refer into the BalloonInfo that is being read, so a BalloonSize
    // must not outlive it.
    std::string& files;
    std::vector<std::shared_ptr<ABInfo>>& assets;
    std::shared_ptr<ABInfo>& asset;
    std::array<float*, 3> place;
    std::array<float*, 3> textPlace;
};

// The cell's numbers land in the order of the pointers, which lead to separate fields of one
// record.
void ReadTriple(SheetRow& row, const std::string& cell, const std::array<float*, 3>& values) {
    std::vector<float> numbers = row.Numbers(cell, 3);
    for (size_t i = 0; i < values.size(); ++i) *values[i] = numbers[i];
}

void BalloonSizeColumns(SheetRow& row, const BalloonSize& size) {
    row(fmt::format("FileName{}", size.number), size.files);
    std::string path = row.Text("Path");
    // With the path "ui/" and the files "a,b", the assets lie at "ui/a" and "ui/b", in that order.
    for (const std::string& file : Text::Split(size.files, ','))
        size.assets.push_back(std::make_shared<ABInfo>(file, 0, path + file));
    // Shares the first ABInfo of the list rather than making a second one for the same file.
    size.asset = size.assets.front();
    ReadTriple(row, fmt::format("BalloonPosition{}", size.number), size.place);
    ReadTriple(row, fmt::format("FontPosition{}", size.number), size.textPlace);
}

void BalloonColumns(SheetRow& row, BalloonInfo& b) {
    row("ID", b.ID);
    BalloonSizeColumns(row, {1,
                             b.Size10,
                             b.Size10List,
                             b.Size10ABInfo,
                             {&b.Size10BalloonPosx, &b.Size10BalloonPosy, &b.Size10BalloonPosz},
                             {&b.Size10FontPosx, &b.Size10FontPosy, &b.Size10FontPosz}});
    BalloonSizeColumns(row, {2,
                             b.Size20,
                             b.Size20List,
                             b.Size20ABInfo,
                             {&b.Size20BalloonPosx, &b.Size20BalloonPosy, &b.Size20BalloonPosz},
                             {&b.Size20FontPosx, &b.Size20FontPosy, &b.Size20FontPosz}});
    BalloonSizeColumns(row, {3,
                             b.Size40,
                             b.Size40List,
                             b.Size40ABInfo,
                             {&b.Size40BalloonPosx, &b.Size40BalloonPosy, &b.Size40BalloonPosz},
                             {&b.Size40FontPosx, &b.Size40FontPosy, &b.Size40FontPosz}});
    ReadTriple(row, "FontColor", {&b.FontColorr, &b.FontColorg, &b.FontColorb});
    // The sheet counts from 0 to 255 and the record from 0 to 1, so 51 becomes 0.2.
    for (float* part : {&b.FontColorr, &b.FontColorg, &b.FontColorb}) *part /= 255;
    b.FontColora = 1;
    // A cell of nothing but blanks counts as empty here and leaves Acc_ID at its initial value.
    if (!Text::Trim(row.Text("Acc_ID")).empty()) row("Acc_ID", b.Acc_ID);
}

}  // namespace

std::vector<std::string> XmlIO::ReadAbusiveLang(Xml xml) {
    std::vector<std::string> words = ReadTexts(xml, "Word");
    std::erase(words, "");
    return words;
}

OrderedMap<int, std::string> XmlIO::ReadTextTable(Xml xml, Language language) {
    OrderedMap<int, std::string> texts;
    for (SheetRow row : Sheet(xml)) row.Add(texts, row.Get<int>("ID"), ChangeSpecial(row.Text(ColumnOf(language))));
    return texts;
}

std::vector<std::string> XmlIO::ReadTextOptionTitleTable(Xml xml) {
    return ReadTexts(xml, "Title");
}

std::vector<std::string> XmlIO::ReadTextOptionTextTable(Xml xml) {
    return ReadTexts(xml, "Message");
}

OrderedMap<int, XmlIO::Table<int, TextFormatType>> XmlIO::ReadCoupleLoveTextTable(Xml xml) {
    OrderedMap<int, Table<int, TextFormatType>> texts;
    for (SheetRow row : Sheet(xml)) {
        auto text = std::make_shared<TextFormatType>();
        CELLS(row, *text, Text, Size, Condition);
        int percent = row.Get<int>("Percent");
        // Another word gives 0, and the row is then left out, though its other cells have been
        // read by that time.
        int couple = FromWord<int>(row.Text("Gender"), {{"1", 1}, {"2", 2}, {"3", 3}});
        if (couple != 0) row.Add(texts[couple], percent, text);
    }
    return texts;
}

OrderedMap<std::string, std::string> XmlIO::ReadTextTable_Local(Language language) {
    std::optional<std::string> xml = Files::ReadBuiltin("DataTable/TextTable_Local.xml");
    if (!xml) throw SheetError("DataTable/TextTable_Local: missing");
    OrderedMap<std::string, std::string> texts;
    for (SheetRow row : Sheet(*xml)) row.Add(texts, row.Text("Type"), ChangeSpecial(row.Text(ColumnOf(language))));
    return texts;
}

XmlIO::Table<int, TitleInfo> XmlIO::ReadTitleTable(Xml xml) {
    using enum TitleStyle;
    Table<int, TitleInfo> titles;
    for (SheetRow row : Sheet(xml)) {
        auto title = std::make_shared<TitleInfo>();
        // Mind the order: "Step2" fills the front part and "Step1" the back one.
        row("ID", title->id)("Step2", title->m_Front)("Step1", title->m_Back);
        title->m_Style = FromWord<TitleStyle>(
            row.Text("Style"),
            {{"VERYGOOD", VERYGOOD}, {"GOOD", GOOD}, {"BAD", BAD}, {"VERYBAD", VERYBAD}, {"UNIQUE", UNIQUE}});
        titles.emplace(title->id, title);
    }
    return titles;
}

XmlIO::List<SeasonTextColor> XmlIO::ReadSeasonTextable(Xml xml) {
    return ReadList<SeasonTextColor>(xml, [](SheetRow& row, SeasonTextColor& color) {
        CELLS(row, color, id, active, season);
        color.textcolor = ReadColor(row, "updatetext");
        color.shadowcolor = ReadColor(row, "updatetext_shadow");
    });
}

XmlIO::Table<int, BalloonInfo> XmlIO::ReadBalloonTable(Xml xml) {
    Table<int, BalloonInfo> balloons;
    for (SheetRow row : Sheet(xml)) {
        auto balloon = std::make_shared<BalloonInfo>();
        BalloonColumns(row, *balloon);
        // A repeated ID is logged, and reading goes on with the next row.
        if (!balloons.emplace(balloon->ID, balloon).second) DEBUG::Log("중복된 아이디가 존재합니다.(ReadBalloonTable)");
    }
    return balloons;
}

OrderedMap<int, std::vector<std::string>> BinaryDataXmlLoadCustom::ReadLoadingToolTip(Xml xml) {
    OrderedMap<int, std::vector<std::string>> tips;
    // "a|b" makes two tips. A later row with the same ID replaces the tips of the earlier one.
    for (SheetRow row : Sheet(xml)) tips[row.Get<int>("ID")] = Text::Split(row.Text("Message"), '|');
    return tips;
}

std::vector<TutorialCommmentInfo> BinaryDataXmlLoadCustom::ReadTutorialCommentInfoList(Xml xml, int mode) {
    std::vector<TutorialCommmentInfo> steps;
    // A mode other than 1 and 2 asks for "Classic".
    for (SheetRow row : Sheet(xml, mode == 1 ? "Sync" : mode == 2 ? "Bubble" : "Classic")) {
        // The reference holds only until the next emplace_back, which may move the steps, so it
        // must not be kept beyond this round.
        TutorialCommmentInfo& step = steps.emplace_back();
        row("strRuzizozSprite", step.RuzizozSprite)("strCaptionSprite", step.CaptionSprite)("strComment", step.Comment);
        row("strFunctionName", step.FunctionName)("isCommentWithFunction", step.IsCommentWithFunction);
    }
    return steps;
}
