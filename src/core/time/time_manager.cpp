/*
 * Keeps the server's time as an offset to the device's clock, and watches over the link.
 * ReloadTime sends a request whose answer reaches SetTime; that either accepts an offset or asks
 * again a second later. The first accepted answer starts the rounds of OnAlive, and each RecvAlive
 * restarts the watch for silence. The offset and its zone are static, so GetDateTime and all that
 * builds on it also work without an instance, then by the device's clock alone.
 */
#include "core/time/time_manager.h"

#include "app/scene_manager.h"
#include "app/update_info_define.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "net/session/net_component_confirm_network_key.h"
#include "net/session/net_component_server_time.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

REFLECT(TimeManager, Component)

constinit Ref<TimeManager> TimeManager::m_instance;
bool TimeManager::m_isLoading = false;
int64_t TimeManager::m_TimeGap = 0;
std::optional<TimeSpan> TimeManager::m_zone;

// An answer that was longer on its way says too little about the server's clock, unless no better one comes.
static constexpr int64_t g_longestRevise = 3'000'000;
static constexpr int g_mostPoorAnswers = 5;

static constexpr double g_aliveInterval = 10;
static constexpr double g_longestSilence = 30;

static DateTime ClockStart() {
    return DateTime(2015, 1, 1);
}

void TimeManager::OnCreate() {
    m_instance = this;
    constexpr std::string_view live = LIVE_SERVER_ADDRESS;
    // Without a live address in the build, every server counts as a test server.
    m_isTest = live.empty() || UpdateInfoDefine::IP != live;
    m_NetTime = MakeRequest<NetComponent_GetServerTime>();
    m_NetTime->OnServerTime.Add(this, &TimeManager::SetTime);
    m_NetConfirm = MakeRequest<NetComponent_ConfirmNetworkKey>();
    m_NetConfirm->SuccessCallback.Add(this, &TimeManager::RecvAlive);
}

void TimeManager::OnDestroy() {
    // These two are static and would outlive the component. Without them GetDateTime falls back to
    // the device's own time.
    m_TimeGap = 0;
    m_zone.reset();
    m_NetTime.reset();
    m_NetConfirm.reset();
}

void TimeManager::ReloadTime() {
    m_isLoading = true;
    Ref<TimeManager> manager = Inst();
    if (!manager || !manager->m_NetTime) return;
    // A retry that is still waiting would send a second request after this one.
    manager->m_reloadCoroutine.Stop();
    manager->m_NetTime->OnEvent();
}

void TimeManager::ReloadTime_Again() {
    if (!m_isLoading && !SceneManager::IsIngame()) ReloadTime();
}

Routine TimeManager::ReloadLater() {
    co_await RealSeconds(1);
    // ReloadTime stops whatever m_reloadCoroutine holds. It is emptied first, or this routine
    // would stop itself in the middle of its work.
    m_reloadCoroutine = {};
    ReloadTime();
}

void TimeManager::SetTime(int year, int month, int day, int hour, int minute, int second, int millisecond,
                          int64_t revise) {
    std::optional<DateTime> time = DateTime::FromParts(year, month, day, hour, minute, second, millisecond);
    // An answer that makes no date, or has a negative travel time, still counts as a poor one
    // below but never becomes a sample.
    bool isUsable = time && time->Ticks() > 0 && revise >= 0;
    // The server's time is `revise` old when it arrives, so that much is added before the device's
    // time is taken off. If the server says 12:00:00.0, the answer travelled 0.1 seconds and the
    // device shows 11:59:50.0, the gap is 10.1 seconds, or 101,000,000 ticks.
    if (isUsable && (!m_bestSample || revise < m_bestSample->revise))
        m_bestSample = {revise, time->Ticks() + revise - DateTime::Now().Ticks(), DateTime::Zone()};
    // 3,000,000 ticks are 0.3 seconds one way. A good answer is quicker than any poor one kept so
    // far, so it has just become the best sample itself.
    bool isGood = isUsable && revise < g_longestRevise;
    // Four poor answers each lead to another try. The fifth falls through and the quickest of them
    // is used, even if it came earlier: its gap is a difference of clocks and doesn't age. If none
    // was usable, the tries go on without a limit.
    if (!isGood && (++m_poorAnswers < g_mostPoorAnswers || !m_bestSample)) {
        m_reloadCoroutine.Stop();
        m_reloadCoroutine = ReloadLater();
        return;
    }
    m_TimeGap = m_bestSample->gap;
    m_zone = m_bestSample->zone;
    m_bestSample.reset();
    m_poorAnswers = 0;
    // Only the first accepted answer starts the rounds. Later reloads would otherwise add a second
    // chain of them.
    if (!m_isStart) m_aliveCoroutine = AliveLater();
    m_isStart = true;
    m_isLoading = false;
}

Routine TimeManager::AliveLater() {
    co_await RealSeconds(g_aliveInterval);
    OnAlive();
}

void TimeManager::OnAlive() {
    m_SendAliveTime = Time::RealSinceStart();
    // The next round is set up before the request goes out, so the rounds go on even if no answer
    // comes.
    m_aliveCoroutine = AliveLater();
    if (m_isTest) m_checkCoroutine = CheckPing();
    m_NetConfirm->OnEvent();
}

Routine TimeManager::CheckPing() {
    co_await RealSeconds(1);
    // Stands in for a measured time when a second has passed without an answer; RecvAlive stops it
    // if one comes sooner.
    EventHub::Ping(50);
}

void TimeManager::RecvAlive() {
    EventHub::Ping(float(Time::RealSinceStart() - m_SendAliveTime));
    m_checkCoroutine.Stop();
    // Each answer ends the old watch and begins a new one. With a request every 10 seconds, it
    // takes about three unanswered rounds to reach the 30.
    m_unconnectCoroutine.Stop();
    m_unconnectCoroutine = WatchSilence();
}

Routine TimeManager::WatchSilence() {
    uint64_t session = NetworkManager::Network_Key();
    m_recvAlivePacketCheckTime = Time::RealSinceStart() + g_longestSilence;
    // The deadline is a member and is read anew at each check, because OnPause moves it while this
    // waits.
    co_await Until([this] { return Time::RealSinceStart() >= m_recvAlivePacketCheckTime; });
    // Who has lost the link meanwhile may already be back, or on the way, over another one.
    Ref<NetworkManager> network = NetworkManager::Inst();
    // Silence is reported only for the session in which the watch began, and only while the game
    // still counts as connected.
    if (network && (!network->m_isConnectGameServer || NetworkManager::Network_Key() != session)) co_return;
    EventHub::NetConnect(false);
}

// The deadline moves by the length of the pause: paused at 100 with a deadline of 110 and back at
// 160, the server has until 170. A return without a pause before it moves nothing.
void TimeManager::OnPause(bool isPaused) {
    double now = Time::RealSinceStart();
    if (isPaused) {
        m_appPauseTimestamp = now;
        return;
    }
    // The server can't be blamed for silence while the game slept.
    m_recvAlivePacketCheckTime += now - m_appPauseTimestamp.value_or(now);
    m_appPauseTimestamp.reset();
    // Before the first accepted answer there is no offset to renew.
    if (m_isStart) ReloadTime();
}

// The device may change to summer time, or to another zone, between two answers. The server's clock doesn't.
DateTime TimeManager::GetDateTime() {
    // The gap holds only together with the zone in which it was measured, so local time is rebuilt
    // from universal time and that zone. Until an answer is accepted the gap is 0 and the device's
    // time stands.
    return (m_zone ? DateTime::UtcNow() + *m_zone : DateTime::Now()) + TimeSpan{m_TimeGap};
}

// Both clocks may differ a little, and whoever asks the server at midnight must find its day begun.
std::function<bool()> TimeManager::NextDay() {
    constexpr double MARGIN = 2;
    auto day = [] { return GetDateTime().AddSeconds(-MARGIN).Date(); };
    // The day is noted when NextDay is called, not at the first check. A condition made at
    // 23:59:50 is still false at 00:00:01 and comes true at 00:00:02.
    return [day, today = day()] { return day() != today; };
}

bool TimeManager::OnTime(DateTime start, DateTime end) {
    DateTime now = GetDateTime();
    // Both ends are outside the span.
    return start < now && now < end;
}

bool TimeManager::IsTime(uint32_t startTime, uint32_t endTime) {
    auto hour = uint32_t(GetDateTime().Hour());
    // The end hour is outside: 9 to 18 holds until 17:59, and 22 to 6 holds from 22:00 until 5:59.
    // Equal hours make an empty span, not a whole day.
    if (startTime <= endTime) return startTime <= hour && hour < endTime;
    return hour >= startTime || hour < endTime;
}

int64_t TimeManager::GetTick() {
    return (GetDateTime() - ClockStart()).Ticks;
}
int64_t TimeManager::GetTick(const std::string& text) {
    return (ConvertDateTime(text) - ClockStart()).Ticks;
}
float TimeManager::GetCalculationSecond(int64_t tick) {
    // The difference is taken in whole ticks and only then made a float, which couldn't hold the
    // ticks themselves exactly.
    return float(TimeSpan{GetTick() - tick}.TotalSeconds());
}

DateTime TimeManager::ConvertDateTime(const std::string& text) {
    std::optional<DateTime> time = DateTime::TryParseServerText(text);
    if (!time) Log::Warning("the server's date \"{}\" can't be read", text);
    return time.value_or(DateTime::MaxValue());
}

bool TimeManager::Compare(const std::string& text, float addSecond) {
    return ConvertDateTime(text).AddSeconds(addSecond) > GetDateTime();
}

float TimeManager::CorrectPlayTime(const std::string& text, float addTime) {
    // Read here and not by ConvertDateTime, whose far future for an unreadable text would give a
    // huge negative play time.
    std::optional<DateTime> time = DateTime::TryParseServerText(text);
    return time ? CorrectPlayTime(*time, addTime) : 0;
}

float TimeManager::CorrectPlayTime(DateTime dateTime, float addTime) {
    return float(CalculationTime(dateTime).TotalSeconds()) - addTime;
}

std::string TimeManager::Expiration_Str(const std::string& text) {
    // This word stands where a date would, so it has to be caught before the text is read as one.
    if (text == "무기한") return TextManager::GetText(TextEnum::Expiration_Indefinite);
    return Expiration_Str(Expiration(text));
}

std::string TimeManager::Expiration_Str(TimeSpan left) {
    static const std::map<TextEnum, TextEnum> OF_MANY = {{TextEnum::Expiration_Day, TextEnum::Expiration_Days},
                                                         {TextEnum::Expiration_Hour, TextEnum::Expiration_Hours},
                                                         {TextEnum::Expiration_Minute, TextEnum::Expiration_Minutes}};
    auto [text, number] = ExpirationText(left);
    // A number above 1 comes only with days, hours or minutes, so at() finds its plural.
    return TextManager::GetText(number > 1 ? OF_MANY.at(text) : text, number);
}

// The largest whole unit, rounded down: 47 hours are 1 day, 90 minutes 1 hour, 30 seconds "under a
// minute". Nothing left, or a time already past, is over.
std::pair<TextEnum, int> TimeManager::ExpirationText(TimeSpan left) {
    if (left.Days() >= 1) return {TextEnum::Expiration_Day, left.Days()};
    if (left.Hours() >= 1) return {TextEnum::Expiration_Hour, left.Hours()};
    if (left.Minutes() >= 1) return {TextEnum::Expiration_Minute, left.Minutes()};
    return {left.Ticks > 0 ? TextEnum::Expiration_UnderMinute : TextEnum::Expiration_Over, 0};
}
