#include "core/texts/text_manager.h"

#include "core/texts/filtering.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"

REFLECT(TextManager, Component)

constinit Ref<TextManager> TextManager::m_instance;

Ref<TextManager> TextManager::Inst() {
    if (!m_instance) Scene::Create("TextManager").Add<TextManager>();
    return m_instance;
}

void TextManager::OnCreate() {
    m_instance = this;
    m_Filterng = Object().Add<Filtering>();
}

// Marks are the text's own: what it is filled with may be a player's name, in which they are letters.
std::string TextManager::GetText(int key, std::span<const TextArgument> arguments) {
    auto found = BinaryDataReader::dicTextTable.find(key);
    if (found == BinaryDataReader::dicTextTable.end()) return "텍스트오류";
    if (arguments.empty()) return found->second;
    std::vector<TextArgument> letters(arguments.begin(), arguments.end());
    for (TextArgument& argument : letters)
        if (std::string text = argument.Print(""); text.find('[') != text.npos) argument = CheckSpecialCharacter(text);
    return FillText(found->second, std::span<const TextArgument>(letters));
}

int TextManager::GetNumber(int type) {
    auto found = BinaryDataReader::dicTextTable.find(type);
    constexpr int none = std::numeric_limits<int>::min();
    return found == BinaryDataReader::dicTextTable.end() ? none : Culture::ParseInt(found->second).value_or(none);
}

std::string TextManager::CheckSpecialCharacter(std::string_view text) {
    return Text::Replace(text, "[", "［");
}

bool TextManager::CheckCreate(std::string_view name) {
    return Inst()->m_Filterng->CheckCreate(name);
}

bool TextManager::CheckFiltering(std::string_view text) {
    return Inst()->m_Filterng->CheckFiltering(text);
}
