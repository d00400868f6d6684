/*
 * Looks texts up by number and fills their places with arguments. GetText and GetNumber both go
 * through FindText, which asks the loaded table first and then, for our own numbers, one that
 * comes with the program; neither needs the component. The checks of names and messages do: they
 * go through Inst, which makes the object at its first use, and on to the Filtering that OnCreate
 * puts beside it.
 */
#include "core/texts/text_manager.h"

#include "core/texts/filtering.h"
#include "data/tables/binary_data_reader.h"
#include "data/xml/xml_io.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"

REFLECT(TextManager, Component)

constinit Ref<TextManager> TextManager::m_instance;

Ref<TextManager> TextManager::Inst() {
    // OnCreate has to have set m_instance by the time Add comes back, since the next line returns
    // it.
    if (!m_instance) Scene::Create("TextManager").Add<TextManager>();
    return m_instance;
}

void TextManager::OnCreate() {
    m_instance = this;
    m_Filterng = Object().Add<Filtering>();
}

// Only our own content servers have the texts that we have numbered ourselves. So they come with the program too.
static const std::string* FindText(int key) {
    constexpr int FIRST_OF_OURS = 20001;
    const OrderedMap<int, std::string>& table = BinaryDataReader::dicTextTable;
    // The loaded table goes first, so a content server that has one of our numbers overrides the
    // text in the program.
    if (auto found = table.find(key); found != table.end()) return &found->second;
    if (key < FIRST_OF_OURS) return nullptr;
    // Read once, at the first of our numbers that the loaded table lacks. If there is no file, a
    // document without entries takes its place, and the key counts as missing.
    static const OrderedMap<int, std::string> ours = XmlIO::ReadTextTable(
        Files::ReadBuiltin("DataTable/TextTable.xml").value_or("<Texts/>"), XmlIO::Language::ENGLISH);
    auto found = ours.find(key);
    return found == ours.end() ? nullptr : &found->second;
}

// Marks are the text's own: what it is filled with may be a player's name, in which they are letters.
std::string TextManager::GetText(int key, std::span<const TextArgument> arguments) {
    const std::string* found = FindText(key);
    if (!found) return "텍스트오류";
    if (arguments.empty()) return *found;
    std::vector<TextArgument> letters(arguments.begin(), arguments.end());
    // Only arguments with a bracket are turned into texts. Numbers stay numbers, so that a format
    // in the text, such as {0:n0}, still works on them.
    for (TextArgument& argument : letters)
        if (std::string text = argument.Print(""); text.find('[') != text.npos) argument = CheckSpecialCharacter(text);
    return FillText(*found, std::span<const TextArgument>(letters));
}

int TextManager::GetNumber(int type) {
    const std::string* found = FindText(type);
    // A missing text and one that isn't a number give the same result, so callers must compare
    // with the least int before they calculate with it.
    constexpr int none = std::numeric_limits<int>::min();
    return found ? Culture::ParseInt(*found).value_or(none) : none;
}

std::string TextManager::CheckSpecialCharacter(std::string_view text) {
    // Changing the opening bracket is enough to break a mark: "[b]" becomes "［b]", which reads
    // nearly the same.
    return Text::Replace(text, "[", "［");
}

bool TextManager::CheckCreate(std::string_view name) {
    return Inst()->m_Filterng->CheckCreate(name);
}

bool TextManager::CheckFiltering(std::string_view text) {
    return Inst()->m_Filterng->CheckFiltering(text);
}
