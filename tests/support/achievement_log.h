#pragma once
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "platform/device/device.h"

// A phone whose maker keeps achievements, for an account that is signed in there.
class AchievementLog : public AchievementService {
public:
    static AchievementLog& Use() {
        auto log = std::make_unique<AchievementLog>();
        AchievementLog& used = *log;
        Device::Use(std::move(log));
        PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GOOGLE;
        return used;
    }
    void Report(const std::string& achievement, double percent, Callback<void(bool isAccepted)> answer) override {
        EXPECT_EQ(percent, 100);
        reported.push_back(achievement);
        answer(accepts);
    }

    std::vector<std::string> reported;
    bool accepts = true;
};
