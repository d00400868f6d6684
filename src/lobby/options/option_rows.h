#pragma once
#include <optional>
#include <span>

// A choice between two, as a row of the options window shows it.
struct OptionRow {
    enum Moment {
        AtOnce,
        OnClose,
        OnApply,
        OnServer  // on apply too, but the game server keeps it
    };
    struct Help {
        int index = 0;  // in the table of help texts; 0 for none
        bool hasCaution = false;
    };

    const char* name;  // of its object in the layout
    Moment moment;
    std::optional<bool> (*get)();  // none for a stored value that is neither choice
    void (*set)(bool isOn);
    Help help = {};
};

std::span<const OptionRow> OptionRows();
