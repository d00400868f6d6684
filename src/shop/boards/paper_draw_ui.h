#pragma once
#include "core/popups/popup_base.h"
#include "shop/boards/draw_prize.h"
#include "shop/boards/paper_draw_draw_slot.h"

class AudioClip;
class DrawPriceView;
class FlashPool;
class Label;
class PaperDrawPopup;
class PaperDraw_RewardSlot;
class PaperDraw_Scroll;
class ProgressBar;
struct DrawPrice;
struct Paperdraw;

// A draw board: cards that hide prizes. The server deals them, opens those that the player pays for, and shows all of
// them when the board is over. With every answer comes the whole board.
class PaperDraw_UI : public Popup_Base {
    COMPONENT(PaperDraw_UI)
public:
    using Net = NetComponent_DealerGacha;
    using Kind = Net::ePAPER_DRAW;
#define EPAPERDRAW_TYPE_LIST(X) \
    X(None, 0) X(PaperDraw_Single, 1) X(CapsuleDraw_Single, 2) X(PaperDraw_Public, 3) X(CapsuleDraw_Public, 4)
    ENUM_IN_CLASS(ePaperDraw_Type, EPAPERDRAW_TYPE_LIST)

    // Brings the board of this number over the scene.
    static Routine Open(Component& host, int board);
    void Init(int board);
    void Close();
    void OnEnable() override;
    void OnDestroy() override;

    // ---- Buttons
    void ClickDefault();  // pays for the end of the board
    void PopupOK();       // shows what was left of one that is over
    void ResetDefault();  // deals it anew
    void ClickHelp();

    // ---- For its cards and prizes
    GENDER Gender() const {
        return m_eGender;
    }
    const std::vector<std::shared_ptr<PaperdrawReward>>& GetRewardTable() const {
        return m_rewards;
    }
    bool IsDraw(int index) const;                    // the player has drawn it
    int GetItemCount(const DrawPrize& prize) const;  // how many of it the player has drawn
    void AskToDraw(const PaperDraw_DrawSlot& slot);
    void ShowTurned(PaperDraw_DrawSlot& slot, PaperDraw_DrawSlot::eCell_Type kind);

protected:
    void OnClosePopup() override;

private:
    enum class ResetArea { Nothing, PaidReset, Reveal, Reload };

    Routine CoInit();
    void CreateDraw();
    void ShowOthers(bool isShown);
    bool IsWorking() const;
    int GetOpenCount() const;  // cards that are still closed

    void SendPacket(Kind kind, int cell = -1);
    void OnDataUpdate(Kind kind, bool isSuccess, std::shared_ptr<DealerGachaData> board);
    void OnCellUpdate(const std::vector<DealerGacha_CellData>& cells);
    bool IsDealtAnew(const std::vector<DealerGacha_CellData>& cells) const;
    void TakeBackLastDraw();
    void ShowPaid(const DealerGachaData& before);

    Routine CoDrawOpen();
    void Refresh();
    Routine CoUpdateInfomation();
    void ShowPrices();
    ResetArea WantedArea() const;
    Routine ChangeArea(ResetArea area);
    void ShowArea(ResetArea area);

    int m_drawid = 0;
    std::shared_ptr<Paperdraw> m_table;
    std::vector<std::shared_ptr<PaperdrawReward>> m_rewards;
    GENDER m_eGender{};
    Request<Net> m_net;
    std::shared_ptr<DealerGachaData> m_data;
    std::vector<int> m_listDraw;
    int m_ClickCell = -1;  // whose answer is awaited
    int m_lastDraw = -1;   // the last one that was asked for, unless it was refused
    Kind m_nowSendPacket{};
    bool m_isClear = false;   // it is over
    bool m_isOpened = false;  // and is being shown
    ResetArea m_area = ResetArea::Nothing;
    Routine m_coInit, m_coDrawOpen, m_CoUpdateInfo;
    std::vector<Ref<PaperDraw_DrawSlot>> m_listDrawSlot;
    std::vector<Ref<PaperDraw_RewardSlot>> m_listRewardSlot;

    Ref<SceneObject> m_objDrawSlot, m_objRewardSlot;  // to copy
    Ref<SceneObject> m_objHelp, m_prograssCover;
    Ref<SceneObject> m_defaultBtn, m_defaultPriceBtn, m_defaultOkBtn;
    Ref<DrawPriceView> m_defaultPrice, m_nextPrice;
    Ref<Label> m_title, m_totalDraw, m_labelNowTrun;
    Ref<ProgressBar> m_prograss;
    Ref<ProgressBar> m_changeBtn;  // runs over the reset area while its button changes
    Ref<FlashPool> m_prograssFX;
    Ref<PaperDrawPopup> m_popup;
    Ref<PaperDraw_Scroll> m_scroll;
    std::shared_ptr<AudioClip> onemoreClip, wrongClip, normalClip, bestClip;
};
