/*
 * Turns a block of samples into band strengths: the samples are weighted by a window and put
 * through a real FFT, and the length of each complex result is one band. Weights and FFT state are
 * kept in a plan per size and window, built at first use. All callers share the plans without a
 * lock, so calls must come one at a time.
 */
#include "platform/audio/spectrum.h"

#include <kiss_fftr.h>

#include "platform/scene/entity.h"

namespace {

// What one size and window always need again; a visualiser asks for the same every frame.
struct SpectrumPlan {
    size_t bands = 0;
    Spectrum::Window window{};
    std::vector<float> weights;
    std::unique_ptr<kiss_fftr_state, void (*)(kiss_fftr_state*)> transform{
        nullptr, [](kiss_fftr_state* state) { kiss_fftr_free(state); }};
};

// The reference holds until a later call adds a plan, which may move the others; Analyse is done
// with it before then.
const SpectrumPlan& PlanSpectrum(size_t bands, Spectrum::Window window) {
    static std::vector<SpectrumPlan> plans;
    for (const SpectrumPlan& plan : plans)
        if (plan.bands == bands && plan.window == window) return plan;
    // Each window is a0 - a1 cos x + a2 cos 2x.
    constexpr float SHAPES[][3] = {{1, 0, 0}, {0.5f, 0.5f, 0}, {0.54f, 0.46f, 0}, {0.42f, 0.5f, 0.08f}};
    // The enum's value is the row, so SHAPES must keep the order of Window.
    const float* shape = SHAPES[size_t(window)];
    SpectrumPlan& plan = plans.emplace_back();
    plan.bands = bands;
    plan.window = window;
    plan.weights.resize(bands * 2);
    for (size_t i = 0; i < plan.weights.size(); ++i) {
        float x = 2 * glm::pi<float>() * float(i) / float(plan.weights.size());
        // Scaled so that a tone's strength doesn't depend on the window.
        plan.weights[i] = (shape[0] - shape[1] * std::cos(x) + shape[2] * std::cos(2 * x)) / (shape[0] * float(bands));
    }
    plan.transform.reset(kiss_fftr_alloc(int(bands * 2), 0, nullptr, nullptr));
    return plan;
}

}  // namespace

void Spectrum::Analyse(std::span<const float> samples, std::span<float> bands, Window window) {
    if (bands.empty() || samples.size() != bands.size() * 2)
        throw Error(
            fmt::format("A spectrum of {} bands needs twice as many samples, not {}", bands.size(), samples.size()));
    const SpectrumPlan& plan = PlanSpectrum(bands.size(), window);
    std::vector<float> weighted(samples.size());
    for (size_t i = 0; i < samples.size(); ++i) weighted[i] = samples[i] * plan.weights[i];
    // 1024 samples for 512 bands give 513 results; the last one, at half the rate, is left out
    // below.
    std::vector<kiss_fft_cpx> result(bands.size() + 1);
    kiss_fftr(plan.transform.get(), weighted.data(), result.data());
    for (size_t i = 0; i < bands.size(); ++i) bands[i] = std::hypot(result[i].r, result[i].i);
}
