/*
 * Gives an account its character and takes it away again. An empty name marks an account without a
 * character: Create fills it in, and Withdraw resets the whole account. FormerNames links the two,
 * as Withdraw notes the account there and Create asks it whether a name may be taken.
 */
#include "server/social/couples.h"
#include "server/social/fam_office.h"
#include "server/world/former_names.h"

namespace Local {

// The beginning and the end of a character.
class Characters : public Family {
public:
    explicit Characters(GameWorld& world) : Family(world) {
        On(303, Call(&Characters::Create));
        On(422, Call(&Characters::Withdraw));
    }

private:
    void Create(Request& request) {
        constexpr uint8_t HAS_ONE = 3, NAME_TAKEN = 4;
        constexpr uint32_t LEVEL_TO_GIVE = 5;
        std::string name = request.Text(60);
        uint8_t gender = request.U8();
        // A result set in the rules goes before all other checks; values up to DONE let the
        // request go on.
        if (uint8_t result = world.Rules.createResult; result > DONE) return request.Refuse(result);
        if (!request.account.name.empty()) return request.Refuse(HAS_ONE);
        bool isFree = !world.FindByName(name) && world.Shared<FormerNames>().MayTake(request.account, name);
        if (name.empty() || !isFree) return request.Refuse(NAME_TAKEN);
        request.account.name = name;
        request.account.gender = gender;
        if (world.Rules.isGenerous && !request.account.IsGuest()) request.account.level = LEVEL_TO_GIVE;
        request.Done();
    }

    void Withdraw(Request& request) {
        request.SkipRest();
        if (uint8_t result = world.Rules.secessionResult; result > DONE) return request.Refuse(result);
        // A couple or a fam would be left with nobody in their place.
        bool isBound = world.Shared<Couples>().Of(request.account.uid) || world.Get<FamOffice>().FamOf(request.account);
        if (isBound) return request.Refuse();
        world.Leave(request.account);
        // Leaving and noting both need the account's data, so they must come before the reset
        // below.
        world.Shared<FormerNames>().Note(request.account);
        request.account = {};  // nobody finds it again
        request.Done();
    }
};
FAMILY(Characters)

}  // namespace Local
