#pragma once
#include "platform/device/date_time.h"
#include "platform/scene/component.h"

class NetComponent_ConfirmNetworkKey;
class NetComponent_GetServerTime;
enum class TextEnum : int;

// The clock that the game goes by: the server's, kept as an offset to the device's. It also keeps the session alive,
// and tells when the server has fallen silent.
class TimeManager : public Component {
    COMPONENT(TimeManager)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void OnPause(bool isPaused) override;

    static Ref<TimeManager> Inst() { return m_instance; }

    // Asks the server for its time. NowLoading until a good answer has come.
    static void ReloadTime();
    void ReloadTime_Again();  // unless it is on its way or a game is running
    void Waitingroom() { ReloadTime_Again(); }
    static bool NowLoading() { return m_isLoading; }
    static int64_t TimeGap() { return m_TimeGap; }  // server less device, in ticks of 100 ns
    // The server's answer. `revise` is half the time it took, in ticks.
    void SetTime(int year, int month, int day, int hour, int minute, int second, int millisecond, int64_t revise);

    // The session is confirmed every 10 seconds; after the first answer, 30 seconds without another end it.
    void OnAlive();
    void RecvAlive();

    // Now by the server's clock, which all of the following go by.
    static DateTime GetDateTime();
    static int GetDay() { return GetDateTime().DayOfYear(); }
    static int GetDayOfWeek() { return GetDateTime().DayOfWeek(); }  // Sunday is 0
    // A condition that comes true with the next day, for what is counted or chosen daily: co_await Until(NextDay()).
    static std::function<bool()> NextDay();
    static bool OnTime(DateTime start, DateTime end);
    static bool IsTime(uint32_t startTime, uint32_t endTime);  // hours; the span may run over midnight
    static TimeSpan CalculationTime(DateTime dateTime) { return GetDateTime() - dateTime; }
    static TimeSpan LeftTime(DateTime dateTime) { return dateTime - GetDateTime(); }

    // Ticks since the clock's own first day.
    static int64_t GetTick();
    static int64_t GetTick(const std::string& text);
    static float GetCalculationSecond(int64_t tick);  // seconds since then

    // Dates as the server writes them. One that can't be read counts as not yet come, so that nobody loses an item.
    static DateTime ConvertDateTime(const std::string& text);
    static TimeSpan Expiration(const std::string& text) { return LeftTime(ConvertDateTime(text)); }
    static bool Compare(const std::string& text, float addSecond = 0);  // still to come, or less than addSecond ago
    // Seconds since then less addTime; 0 for a text that can't be read.
    static float CorrectPlayTime(const std::string& text, float addTime);
    static float CorrectPlayTime(DateTime dateTime, float addTime);

    // The time left as players read it.
    static std::string Expiration_Str(const std::string& text);
    static std::string Expiration_Str(TimeSpan left);
    // The text for it, and the number that it takes.
    static std::pair<TextEnum, int> ExpirationText(TimeSpan left);

private:
    struct Sample {
        int64_t revise;
        int64_t gap;
        TimeSpan zone;  // local less universal time of the device
    };

    Routine ReloadLater();
    Routine AliveLater();
    Routine CheckPing();
    Routine WatchSilence();

    static Ref<TimeManager> m_instance;
    static bool m_isLoading;
    static int64_t m_TimeGap;
    static std::optional<TimeSpan> m_zone;  // in which the gap was measured

    std::shared_ptr<NetComponent_GetServerTime> m_NetTime;
    std::shared_ptr<NetComponent_ConfirmNetworkKey> m_NetConfirm;
    std::optional<Sample> m_bestSample;  // of answers that took too long
    int m_poorAnswers = 0;
    Routine m_reloadCoroutine;

    bool m_isStart = false;  // the session is being kept alive
    bool m_isTest = true;    // off the live service, a late answer shows at once
    Routine m_aliveCoroutine, m_checkCoroutine, m_unconnectCoroutine;
    double m_SendAliveTime = 0;  // these three in real seconds
    double m_recvAlivePacketCheckTime = 0;
    std::optional<double> m_appPauseTimestamp;
};
