/*
 * Lists, in order, the stored fields of two chart records, KeyPattern_Classic and Keynote_Classic.
 */
#include "play/chart_records.h"

#include "data/tables/nrbf.h"

STORED(KeyPattern_Classic, void, IsLuckyCoin, IsSpace, Count, Key)
STORED(Keynote_Classic, void, Count, ID, Title, Singer, Difficulty, BPM, Second, StartDelay, Length, KeyPatternID,
       MissionID1, MissionID2, DanceID, SuccessID, FailID, m_Rest)
