#pragma once

struct UserInfo;

namespace CustomFunction {

// A DJ that the computer plays, as a user of the room.
std::shared_ptr<UserInfo> GetNPCInfo(int djID, int slot);

}  // namespace CustomFunction
