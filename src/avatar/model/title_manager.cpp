/*
 * Finds titles in the loaded table, picks a random one of a given kind, and turns a player's three
 * title ids into coloured words. All of this is static and works without the component's instance.
 */
#include "avatar/model/title_manager.h"

#include "avatar/model/avatar_records.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/chance.h"
#include "requests/user_info_types.h"

REFLECT(TitleManager, Component)

constinit Ref<TitleManager> TitleManager::m_Inst;

std::shared_ptr<TitleInfo> TitleManager::GetTitleInfo(int id) {
    return BinaryDataReader::dicTitleList.get(id);
}

std::shared_ptr<TitleInfo> TitleManager::GetRandom(bool isGood) {
    int count = int(BinaryDataReader::dicTitleList.size());
    int start = Chance::Cosmetic().Int(0, count);
    // Goes once round the table from a random start: with 5 titles and start 3 it tries 3, 4, 0,
    // 1, 2. So a fitting title is found if those ids hold one; ids without a title are skipped.
    for (int step = 0; step < count; ++step) {
        auto title = GetTitleInfo((start + step) % count);
        if (title && title->IsGoodTitle() == isGood) return title;
    }
    return nullptr;
}

void TitleManager::UpdateTitle() {
    ItemManager::UpdateUserInfo(USERINFO_TYPE::TITLE_INVEN, true);
}

TitleManager::Words TitleManager::Compose(int id1, int id2, int id3) {
    Words words;
    if (id1 == 0) return words;
    auto word = [](int id, bool isLast) -> std::optional<std::string> {
        auto title = id ? GetTitleInfo(id) : nullptr;
        if (!title) return std::nullopt;
        return (title->IsGoodTitle() ? "[0d49ff]" : "[e52222]") + (isLast ? title->m_Back : title->m_Front);
    };
    // Filled from the back, because the first word closes the phrase only when no other follows.
    // With ids 5, 6, 0 the second word closes; if 6 is unknown, the first does.
    words[2] = word(id3, true);
    words[1] = word(id2, id3 == 0);
    words[0] = word(id1, id3 == 0 && !words[1]);
    return words;
}
