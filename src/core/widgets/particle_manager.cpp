/*
 * Looks up particle effects in the particle table, by the name of the enum value or by a given
 * string. LoadTable has to run first, as m_ParticleInfo is empty until then. A missing row gives
 * null; the lookup by type logs it, the one by string doesn't.
 */
#include "core/widgets/particle_manager.h"

#include "app/app_records.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/log.h"

REFLECT(ParticleManager, Component, METHODS(LoadTable))

constinit Ref<ParticleManager> ParticleManager::m_Inst;

void ParticleManager::LoadTable() {
    m_ParticleInfo = BinaryDataReader::dicParticleTable;
}

std::shared_ptr<ParticleData> ParticleManager::GetParticleData(PARTICLE_TYPE type) const {
    std::shared_ptr<ParticleData> row = m_ParticleInfo.get(EnumName(type));
    if (!row) Log::Error("the particle table has no row {}", EnumName(type));
    return row;
}

std::shared_ptr<ABInfo> ParticleManager::GetParticleInfo(PARTICLE_TYPE type) const {
    std::shared_ptr<ParticleData> row = GetParticleData(type);
    return row ? row->abInfo : nullptr;
}

std::shared_ptr<ABInfo> ParticleManager::GetParticleInfo(const std::string& particleName) const {
    std::shared_ptr<ParticleData> row = m_ParticleInfo.get(particleName);
    return row ? row->abInfo : nullptr;
}
