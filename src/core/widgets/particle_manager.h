#pragma once
#include "core/screens/particle_type.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

class ParticleCtrl;
struct ABInfo;
struct ParticleData;

// Where each particle effect lies and which bone it hangs on, and all controllers of effects that are still to start.
class ParticleManager : public Component {
    COMPONENT(ParticleManager)
public:
    static Ref<ParticleManager> Inst() { return m_Inst; }
    void OnStart() override { m_Inst = this; }

    static int ParticleID() { return ++m_particleID; }  // a fresh one at each call
    static inline std::map<int, Ref<ParticleCtrl>> ParticleList;

    void LoadTable();  // once the tables are there
    // Every type should have a row; the log names one that has none.
    std::shared_ptr<ABInfo> GetParticleInfo(PARTICLE_TYPE type) const;
    std::shared_ptr<ParticleData> GetParticleData(PARTICLE_TYPE type) const;
    std::shared_ptr<ABInfo> GetParticleInfo(const std::string& particleName) const;  // none without a row

private:
    static Ref<ParticleManager> m_Inst;
    static inline int m_particleID = 0;
    OrderedMap<std::string, std::shared_ptr<ParticleData>> m_ParticleInfo;
};
