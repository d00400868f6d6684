#pragma once

struct AvatarPieces;

// What an avatar still waits for, as text for the log.
std::string LoadingReport(const AvatarPieces& avatar);
