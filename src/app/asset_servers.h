#pragma once

// Takes the content servers from the log-in server's list. False, and all stays as it is, when it names none.
bool TakeAssetServers(const std::vector<std::string>& addresses);
