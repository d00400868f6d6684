#pragma once
#include "core/waiting/busy.h"
#include "social/ranking/window/ranking_page.h"
#include "social/ranking/window/song_filter.h"

class NetComponent_ReqReward;
enum class GAMEMODE : int;
struct PlayData;

// The songs of one style, each with its top record and the player's own. They come by pages, and so do their records.
class RankingTap_Record : public RankingPage {
    COMPONENT(RankingTap_Record)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void Init();  // the window has slid in
    void Close() override;
    void Filter();        // as the window's filter says by now
    void ShowMoreSong();  // the next page
    void LoadFirst() override;
    void LoadFirst_Cancel() override { m_looksAtFirst = false; }

protected:
    void Look(uint32_t id) override;
    std::pair<int, bool> HelpPage() const override;

private:
    using Record = std::shared_ptr<PlayData>;
    struct Records {
        Record top, own;
    };

    void LoadMusicList();
    void ShowSongs();
    RankingLine LineOf(MusicInfo& song) const;
    void RecvData(int musicID, Record topRecord, Record yourRecord);
    void RecvRewardList(const OrderedMap<int, int>& rewards, GAMEMODE mode);
    void ScrollEnded();

    GAMEMODE Mode{};
    SongFilter::Songs m_MusicList;  // the newest first
    SongFilter::Songs m_NowList;    // those that the filter lets pass
    size_t m_Time = 0;              // how many of them are listed
    std::map<int, Records> m_records;
    OrderedMap<int, int> m_Reward;
    std::shared_ptr<NetComponent_ReqReward> m_NetReward;

    std::unique_ptr<Lifetime> m_opening;  // owns what was asked for while the window is open
    bool m_looksAtFirst = false;          // as soon as its records have come
    uint32_t m_selected = 0;
};
