/*
 * Lists the fields of four plain records for STORED, in the order of their declarations; keep both
 * in step.
 */
#include "app/app_records.h"

#include "data/tables/nrbf.h"

STORED(EventUIData, void, starttime, endtime, tex_loading, tex_loading_wieght, tex_default, ui_menubar, ui_chatting,
       ui_lobbytag, ui_roomlist)
STORED(ParticleData, void, abInfo, addBip)
STORED(PolymorphData, void, uid, trigger, startTime, endTime, figure, hair, face, tunic, pants, shoes, set, acc,
       particleID)
STORED(TextFormatType, void, Text, Size, Condition)
