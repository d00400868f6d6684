#pragma once

// Shows what went wrong at the start or in the tables to whoever tests the client. Players of the live service see
// nothing of it, and late or missing downloads are told in another way.
class ErrorPopup {
public:
    static void Popup(const std::string& message);
    static void PopupWWW(const std::string& message, const std::string& path);  // after the path's file name
};
