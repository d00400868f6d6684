#include "platform/scene/log.h"

int main() {
    Log::Info("nothing to run yet");
}
