/*
 * Builds two trees of listed words when the component is created, then tells whether a text
 * contains any of them. Each word is a path of UTF-16 units from the root, and its last node is
 * marked.
 */
#include "core/texts/filtering.h"

#include "data/tables/binary_data_reader.h"
#include "platform/device/text.h"

REFLECT(Filtering, Component)

void FilterList::Add(std::string_view word) {
    FilterList* node = this;
    for (char16_t character : Text::ToUtf16(word)) {
        auto& next = node->m_NextStr[character];
        if (!next) next = std::make_unique<FilterList>();
        node = next.get();
    }
    // An empty word must not mark the root.
    if (node != this) node->EndStr = true;
}

bool FilterList::IsIn(std::string_view text) const {
    std::u16string letters = Text::ToUtf16(text);
    std::erase(letters, u' ');
    // Tries each starting letter in turn, so "xaby" matches a listed "ab" on the second try.
    for (size_t start = 0; start < letters.size(); ++start) {
        const FilterList* node = this;
        for (size_t i = start; i < letters.size(); ++i) {
            auto next = node->m_NextStr.find(letters[i]);
            if (next == node->m_NextStr.end()) break;
            node = next->second.get();
            if (node->EndStr) return true;
        }
    }
    return false;
}

void Filtering::OnCreate() {
    for (const std::string& word : BinaryDataReader::listAbusiveLang) FilteringList.Add(word);
    for (const std::string& word : BinaryDataReader::listAbusiveName) CreateList.Add(word);
    CreateList.Add("\x1d");  // separates names in lists
}
