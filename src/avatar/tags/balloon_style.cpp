/*
 * Builds a style from its table row: each size first gets frames with the plain picture, so a
 * balloon can be drawn at once, and the style's own pictures replace them as they arrive. The text
 * colour changes along with them, so it isn't put on a picture that it wasn't made for.
 */
#include "avatar/tags/balloon_style.h"

#include "avatar/model/avatar_records.h"
#include "core/tables/table_manager.h"
#include "platform/render/texture.h"

namespace {

constexpr int PLAIN_STYLE = 1;

// The table's columns for one size.
struct BalloonColumns {
    int key;  // of its frames
    const std::shared_ptr<ABInfo>& still;
    const std::vector<std::shared_ptr<ABInfo>>& moving;
    glm::vec2 balloonPlace, textPlace;
};

// The columns refer into the row, so the row has to outlive them.
std::array<BalloonColumns, 3> ColumnsOf(const BalloonInfo& row) {
    // clang-format off
    return {{
        {10, row.Size10ABInfo, row.Size10List, {row.Size10BalloonPosx, row.Size10BalloonPosy}, {row.Size10FontPosx, row.Size10FontPosy}},
        {20, row.Size20ABInfo, row.Size20List, {row.Size20BalloonPosx, row.Size20BalloonPosy}, {row.Size20FontPosx, row.Size20FontPosy}},
        {40, row.Size40ABInfo, row.Size40List, {row.Size40BalloonPosx, row.Size40BalloonPosy}, {row.Size40FontPosx, row.Size40FontPosy}},
    }};
    // clang-format on
}

}  // namespace

BalloonStyle::BalloonStyle(int id) : m_id(id) {
    auto row = TableManager::GetBalloonInfo(id);
    if (!row) row = TableManager::GetBalloonInfo(PLAIN_STYLE);
    // With neither row in the table, this one gives opaque text and a single plain frame.
    if (!row) row = std::make_shared<BalloonInfo>(BalloonInfo{.ID = PLAIN_STYLE, .FontColora = 1});
    m_textColor = {row->FontColorr, row->FontColorg, row->FontColorb, row->FontColora};

    size_t slot = 0;
    for (const BalloonColumns& columns : ColumnsOf(*row)) {
        auto plain = LoadAsset<Texture>(fmt::format("SpeechBalloon/balloon_basic_{}_01", columns.key));
        Size& size = m_sizes[slot];
        size = {.balloonPlace = columns.balloonPlace, .textPlace = columns.textPlace};
        const auto* frames = TableManager::GetBalloonAniInfo(row->ID, columns.key);
        // The shorter list decides the number of frames. A frame value of 15 lasts half a second.
        for (size_t i = 0; frames && i < std::min(frames->size(), columns.moving.size()); ++i) {
            size.frames.push_back({plain, float((*frames)[i]->frame) / 30});
            Load(columns.moving[i], slot, i);
        }
        if (size.frames.empty()) {
            size.frames.push_back({plain});
            if (row->ID == PLAIN_STYLE)
                size.textColor = m_textColor;
            else
                Load(columns.still, slot, 0);
        }
        ++slot;
    }
}

void BalloonStyle::Load(const AssetUse::Address& address, size_t slot, size_t frame) {
    if (!address) return;
    // Held by pointer, so the reference stays good while m_uses grows.
    AssetUse& use = *m_uses.emplace_back(std::make_unique<AssetUse>());
    auto arrived = [=, this](AssetUse::Picture picture) {
        // On failure the plain picture and the dark text stay.
        if (!picture) return;
        m_sizes[slot].frames[frame].picture = std::move(picture);
        m_sizes[slot].textColor = m_textColor;
    };
    use.LoadTexture(address, {use, arrived});
}
