#pragma once
#include "platform/scene/enums.h"

// The texts that the program names by itself. The text table, which is downloaded, holds more: results of the servers
// plus 10000, for example, are ids as well.
// clang-format off
#define TEXTENUM_LIST(X) \
    X(UnKnown_Error, 7) X(CreateCharacter_Error_CreatedCharacter, 8) X(CreateCharacter_Error_Duplication, 9) \
    X(CreateCharacter_Error_UnfitForUseName, 10) X(CreateCharacter_Error_ProhibitionName, 11) \
    X(Login_Error_NotFindID, 12) X(Login_Error_Password, 13) X(Login_Error_DistinguishNumber, 14) \
    X(Shop_Buy_Error_Money, 17) X(Shop_Buy_Error_ItemType, 18) X(Shop_Delete_Error_Equipment, 29) \
    X(Shop_Wear_Success, 31) X(Shop_Buy_Success, 34) X(Version_Error, 36) X(User_Error_NotFind, 43) \
    X(Popup_Change_Introduce_Fail, 50) X(Chat_Login, 52) X(Chat_Logout, 53) X(Shop_Error_NotExistFigure, 61) \
    X(Shop_Req_BuyFigure, 62) X(Popup_Room_Error_ExitRoom, 71) X(Popup_Room_Error_CreateRoom, 72) \
    X(Popup_Room_Error_EnterRoom, 74) X(Popup_Shop_Error_AddCart, 75) X(Success_SendItem, 77) \
    X(Together_NotLoginUser, 80) X(Blueprint_NoneBlueprint, 95) X(Shout_Error_NoneMsg, 99) X(GuestBook_Comment, 106) \
    X(CreateCharacter_OverName, 110) X(Trade_NegativeNumber, 122) X(Trade_NoneSelectItem, 123) \
    X(Trade_NoneSetCountOrPrice, 124) X(Trade_MinTradeCount, 125) X(Popup_ExitGame, 126) X(NetworkKey_Error, 127) \
    X(Login_Error_Duplication, 128) X(Trade_NoneMaterial, 129) X(Trade_TradeWith, 131) X(Trade_Error_ItemCount, 132) \
    X(Trade_Error_NoneUser, 133) X(Trade_Error_NotEnoughBeat, 134) X(Trade_Error_CantTradeOwn, 135) \
    X(Trade_Error_TradePrice, 136) X(Trade_Error_TradeCount, 137) X(Trade_Error_MaxBeat, 138) \
    X(Trade_Error_FullInventory, 139) X(Trade_Success, 140) X(Trade_Failure, 141) X(Trade_AlreadyDealing, 142) \
    X(Chatting_TypeList00_General, 149) X(Chatting_TypeList01_Fam, 150) X(String_Error_Unserviceability, 152) \
    X(Trade_OverLimitBeat, 153) X(Friend_ADD_Error_NameEmpty, 155) X(Chatting_TypeList02_Couple, 158) \
    X(Chatting_TypeList03_Whisper, 159) X(Fam_CreatePopup, 164) X(Fam_Error_CreatePopup_Duplication, 167) \
    X(Fam_Error_Destroy_Unknown, 171) X(Fam_Error_Destroy_Master, 173) X(Chat_FamLogin, 174) X(Chat_FamLogout, 175) \
    X(Fam_Error_Join_Type1, 177) X(Fam_Error_Join_Type2, 178) X(Fam_Error_Join_Type3, 179) \
    X(Fam_Error_Join_Type4, 180) X(Fam_Error_Join_Type5, 181) X(Fam_Error_Join_Type6, 182) \
    X(Fam_ChatMessage_ChangeIntroduction, 197) X(Fam_ChatMessage_ChangeNotice, 198) X(Fam_BBSError_Write, 202) \
    X(Fam_BBSError_Delete, 203) X(Chat_Error_FamMessage1, 205) X(Fam_ItemError05, 214) X(String_Error_Space, 215) \
    X(Fam_ChatMessage_FamNameChange01, 219) X(Fam_ChatMessage_Handover01, 221) X(Fam_ChatMessage_Handover02, 222) \
    X(Item_Shortage, 224) X(ID_Banishment, 225) X(ChangeNick_Error01, 226) X(Cash, 230) X(Beat, 231) \
    X(RankingMatch_FailRegistMatching, 235) X(RankingMatch_FailCancelMatch, 236) X(Ranking_Error_RecvError, 240) \
    X(RankingMatch_DisconnectPlayer, 257) X(DailyChallenge_Error01, 261) X(DailyChallenge_Popup_TimeOver, 270) \
    X(DailyChallenge_Popup_NextStage, 271) X(DailyChallenge_Popup_AllSuccess, 272) \
    X(DailyChallenge_Popup_FreePass_Ingame, 273) X(DailyChallenge_Popup_AllSuccess_FreePass, 274) \
    X(DailyChallenge_Popup_FreePass, 275) X(Cart_NotEnoughFamLevel, 276) X(Chat_Error_SameStr, 278) \
    X(Download_Str01, 280) X(Download_Str02, 281) X(Download_Str03, 282) X(Download_Str04, 283) \
    X(Download_Str05, 284) X(Download_Str06, 285) X(Download_Str07, 286) X(Download_Str08, 287) \
    X(Download_Str09, 288) X(Download_Str10, 289) X(Coordination_Error01, 291) X(Coordination_Error02, 292) \
    X(Coordination_Save, 294) X(Coordination_Popup_Buy, 295) X(Coordination_Error04, 296) X(Expiration_Day, 297) \
    X(Expiration_Hour, 298) X(Expiration_Minute, 299) X(Expiration_UnderMinute, 300) X(Expiration_Over, 301) \
    X(Category_All, 302) X(Category_Hair, 303) X(Category_Face, 304) X(Category_Tunic, 305) X(Category_Pants, 306) \
    X(Category_Shoes, 307) X(Category_Acc, 308) X(Category_General, 309) X(Category_Set, 310) \
    X(Network_Slowness, 311) X(ItemIcon_Expiration_Days, 316) X(ItemIcon_Expiration_Unlimited, 317) \
    X(DiscountCoupon_Error1, 318) X(Expiration_Indefinite, 320) X(Download_Str11, 324) X(Figure_All, 325) \
    X(Figure_Youth, 326) X(Figure_Kid, 327) X(Figure_Idol, 328) X(Price_Newest, 329) X(Price_Hottest, 330) \
    X(Price_Cash_Descending, 331) X(Price_Cash_Ascending, 332) X(Price_Beat_Descending, 333) \
    X(Price_Beat_Ascending, 334) X(Expiration_1Day, 338) X(Expiration_7Days, 339) X(Expiration_30Days, 340) \
    X(Restrict_Nickname, 343) X(Fam_FamGrade, 346) X(CharInfo_ChangeNickName, 349) X(Shout_Attendance, 353) \
    X(Shout_Cheer, 354) X(Shout_Congrats, 355) X(Shout_Encourage, 356) X(Shout_General, 357) \
    X(Shout_Invitation, 358) X(Shout_Love, 359) X(Shout_Promotion, 360) X(Shout_Propose, 361) X(Shout_Sympathy, 362) \
    X(Fam_Grade, 365) X(Expiration_Days, 366) X(Expiration_Hours, 367) X(Expiration_Minutes, 368) X(Item_Piece, 369) \
    X(Item_Pieces, 370) X(AccessTime_Day, 375) X(AccessTime_Days, 376) X(AccessTime_Hour, 377) \
    X(AccessTime_Hours, 378) X(AccessTime_Minute, 379) X(AccessTime_Minutes, 380) X(AccessTime_UnderMinute, 381) \
    X(Download_Str12, 387) X(Download_Str13, 388) X(Download_Str14, 389) X(Shop_NoneSelectedItem, 390) \
    X(Coordi_NoneBuyableItem, 391) X(FreeBBS_Error_EmpyTitle, 404) X(FreeBBS_Error_EmpyContext, 405) \
    X(FreeBBS_Error_ContainSlang, 406) X(FreeBBS_Msg_PopupTitle_Write, 407) X(FreeBBS_Msg_PopupTitle_Modify, 408) \
    X(Download_Str15, 414) X(Fam_Error_CreatePopup_FamName, 416) X(Coupon_Success, 417) X(Coupon_Failure_Used, 418) \
    X(Coupon_Failure_None, 419) X(Coupon_Failure_OverExpiryDay, 420) X(Network_Diconnect, 421) \
    X(Download_Str16, 422) X(Shop_Msg_CannotBuyFaicalFace, 434) X(Coupon_Error_InsertCode, 435) \
    X(Login_Error_Block, 436) X(Login_Error_UniqueID, 437) X(Shop_Msg_ContainFaicalFace, 439) \
    X(Filtering_Error1, 442) X(AccessTime_Today, 443) X(FreeBBS_Error_Like, 444) X(Shop_Msg_BuyInShop_Beat, 445) \
    X(Shop_Msg_BuyInCart, 446) X(Shop_Msg_PresentLevelLimit, 447) X(Trade_Msg_SellLevelLimit2, 449) \
    X(UserinfoUpdate_Failure, 453) \
    X(Chat_Error_Guest, 455) X(BlockChatting, 457) X(Restrict_Famname, 458) X(Fam_NameNull, 459) \
    X(Restrict_Community, 460) X(Restrict_ID, 461) X(Restrict_DayForever, 462) X(Restrict_Title01, 463) \
    X(Restrict_Title02, 464) X(Fam_Error_ChangePopup_ItemError, 465) X(Shop_Msg_BuyInShop_Cash, 469) \
    X(Couple_Request_Failed1, 472) X(Couple_Request_Failed3, 474) X(Couple_Request_Popup, 475) \
    X(Couple_Accept_Failed2, 479) X(Couple_Accept_Reject, 481) X(Couple_BreakUp, 482) \
    X(Couple_BreakUp_Suggestion_Mail, 484) X(Couple_BreakUp_Mail, 487) X(Download_Str17, 488) X(Download_Str18, 493) \
    X(Download_Str19, 494) X(Coupled_Day, 502) X(Shop_Error_Grade, 504) X(TitleMatch_Congratulation, 506) \
    X(TitleMatch_Congratulation2, 507) X(Couple_AlreayCoupleUser, 508) X(Chat_Error_CoupleMessage1, 509) \
    X(Couple_CoupleData_Error, 511) X(Item_UseError, 512) X(Item_TitleDelete, 519) X(Item_TitleDelete_Error02, 521) \
    X(Coordination_Delete, 529) X(Download_Str20, 537) X(LimitDay, 542) X(Blueprint_Cooltime_Reset, 547) \
    X(Blueprint_Time, 548) X(AriExpBonus_Unserviceabillity, 553) X(FamEvent_Donation_MoneyShortage, 555) \
    X(FamEvent_Donation_PointShortage, 556) X(FamEvent_Open_Start, 561) X(FamEvent_End_Calculate, 563) \
    X(FamEvent_Donation_FamMoneyFull, 566) X(FamEvent_Donation_NotFamUser, 567) \
    X(FamEvent_Donation_NonexistentFam, 568) X(Shop_ClosetExtend, 569) X(Shop_ClosetOverMaxLevel, 570) \
    X(Shop_ClosetNoMoney, 571) X(Shop_ClosetMaxLevel, 572) X(FamEvent_DonationPopup, 574) \
    X(FamEvent_DonationConfirmPopup, 575) X(FamEvent_EventTap_Type, 576) X(FamEvent_EventTap_PeriodEnd, 577) \
    X(FamEvent_EventTap_PeriodNoEvent, 578) X(FamEvent_EventTap_Period, 579) X(FamEvent_Contribution_TitleText, 580) \
    X(FamEvent_Contribution_DayText, 581) X(FamEvent_Contribution_Title, 583) X(FamEvent_Contribution_Day, 584) \
    X(FamEvent_Contribution_Prize, 585) X(Coupon_Failure_CountOver, 598) X(Coupon_Failure_PaidDevice, 599) \
    X(StartGame_Error_Condition, 602) X(GroupEmotion_Accept, 605) X(GroupEmotion_Repuse, 606) \
    X(Emotion_DoGGebiSuggest1, 609) X(Emotion_DoGGebiSuggest2, 610) X(Emotion_DoGGebiSuccess, 611) \
    X(Download_Str21, 617) X(WhisperFrom, 622) X(WhisperTo, 623) X(WhisperCantOwn, 624) X(Command_Trade, 625) \
    X(Command_Coupon, 626) X(TradeCantOwn, 627) X(Trade_BlueprintTimeLimit, 631) X(Emotion_CoupleNoChoice, 640) \
    X(CollectionPopupList_All, 641) X(CollectionPopupList_Progress, 642) X(CollectionPopupList_Complete, 643) \
    X(Collection_Bonus_0, 644) X(Collection_Bonus_1, 645) X(Collection_Bonus_2, 646) X(Collection_Bonus_3, 647) \
    X(Collection_Bonus_4, 648) X(Collection_CompleteMessage, 649) X(LimitedItemDay, 650) X(LimitedItemAccount, 651) \
    X(Collection_SelectPopupLabel, 652) X(LimitedItemDayOver, 653) X(LimitedItemAccountOver, 654) \
    X(Collection_NoneItem, 655) X(Collection_ChangeCoordi, 656) X(Collection_RegisterFailure, 657) \
    X(SelectBox_PopupString, 665) X(RankingMatch_CancelCauseMusic, 666) X(RankingMatch_CancelCauseEmenyMusic, 667) \
    X(Couple, 672) X(BlockIngameChatting, 673) X(Disk_Full, 676) X(Download_Str22, 677) X(Download_Str23, 678) \
    X(Download_Str24, 679) X(Download_Str25, 680) X(AriExpBonus_LevelLimit, 691) X(DualRide_Refuse, 694) \
    X(Error_CannotUseThisGameMode, 716) X(MagicCloset_Equipped, 718) X(GainExpBeat, 722) X(GainText, 723) \
    X(MagicCloset_SelectItemCount, 724) X(LuckyCoin, 727) X(NetworkError_Restart, 728) X(Couple_BreakUpStr, 735) \
    X(Bomb_Error1, 736) X(Bomb_Error2, 737) X(TitleMatch_Unknown, 741) X(ErrorCode2, 743) X(Notice_Str, 746) \
    X(SystemMessage_GainLuckyCoin, 752) X(RandomBox_Draw_ErrorOverCount, 755) X(AddCoordiSlotItemUse, 762) \
    X(EquippedItemCannotUseBroochMaterial, 780) X(ExpText, 790) X(Shop_Msg_BuyInShop_Gold, 791) \
    X(Error_NoneSelect, 794) X(Market_Android, 805) X(Tower_NoGold, 807) X(Tower_BestFloor, 809) \
    X(Tower_Record, 810) X(Emotion_NoneBrooch, 811) X(Emotion_NoneCollection, 812) \
    X(CannotBuyable_FamProfileItem, 815) X(Gold, 824) X(Ranking_AccessTime2, 829) X(Ranking_Inspection, 830) \
    X(Monster_OutrageMent, 834) X(DailyChallengeReward, 838) X(Explorer_RuzizozIntroText, 848) \
    X(VIPRoom_Use_DeleteTry, 901) X(GreatExplorer_Achieve, 908) X(GreatExplorer_Fail, 909) \
    X(CouponsAreNotAvailableForSaleItems, 915) X(NotSaleSeason, 916) X(LongtimeNoSee_NameChange, 921) \
    X(DyeingPopupMsg, 925) X(DyeingPopupEmpty, 926) X(DyeingPopupNoSelect, 927) X(Rera, 928) \
    X(Alchemy_ItemDelect, 929) X(Alchemy_ItemSelect, 930) X(Alchemy_ItemDelectComplete, 931) \
    X(Alchemy_GetPaintItem, 932) X(Alchemy_GetPawderItem, 933) X(Alchemy_ErrorSynthetics, 934) \
    X(Alchemy_LabelItemSelect, 936) X(Attendance_Error_FamCash, 939) X(Attendance_Error_Purchase, 940) \
    X(Attendance_Expiration_Days, 942) X(Dyeing_EquipMassege, 945) X(Warehouse_MaxLevel, 952) \
    X(WareHouse_NoMoney, 953) X(WareHouse_NoClose, 954) X(WareHouse_Title, 955) X(WareHouse, 956) \
    X(Price_WareHouse_Total, 957) X(Price_WareHouse_WareOnly, 958) X(Price_WareHouse_InvenOnly, 959) \
    X(WareHouseToInven_FullFail, 960) X(InvenToWareHouse_FullFail, 961) X(WareHouse_Add, 962) \
    X(WareHouseToInven_Fail, 963) X(InvenToWareHouse_Fail, 964) X(Bonkela_Chicken_Month, 970) \
    X(Bonkela_Chicken_Day, 971) X(Command_Matket, 980) X(Construct_MSG, 990) X(Alchemy_Delect, 992) \
    X(Alchemy_Decomposition, 993) X(AccountChange_HaveCharacter, 995) X(AcountChange_Success, 998) \
    X(AcountChange_Notice, 999) X(BonusCash, 1005) X(FamBeat, 1035) X(FamCash, 1036) X(VipRoomSlot_Couple_Desc, 1037) \
    X(Dealder_Sell_Fail, 1041) X(Dealer_Buy_Fail, 1042) X(Recycle, 1043) X(Recycle_Buy_Empty, 1044) \
    X(Recycle_Sell_Empty, 1045) X(DealerShop_MaxSell, 1047) X(DealerShop_MaxInven, 1049) \
    X(PaperDraw_EmptyMoney, 1050) X(PaperDraw_MaxDraw, 1051) X(PaperDraw_Cell_Fail, 1052) \
    X(PaperDraw_Cell_Retry, 1053) X(PaperDraw_Popup_Draw, 1054) X(PaperDraw_Popup_Default, 1055) \
    X(PaperDraw_Default_Error, 1056) X(PaperDraw_High_Product, 1058) X(Empty_ThanksCoin, 1068) \
    X(Empty_NPCCoin, 1069) X(NPCSHOP, 1072) X(ThanksShop, 1073) X(ChanceNotice_MagicColoset, 1082) \
    X(ChanceNotice_RandomBox, 1083) \
    X(ChanceNotice_Level, 1084) X(WareHouse_MaxCount, 1085) X(WhaleCoin, 1088) X(WhaleCoin_Empty, 1089) \
    X(RuraDivove_MusicSelect, 1092) \
    X(RuraDivove_CoinShortage, 1093) X(RuraDivove_RoomList_Failed, 1094) X(RuraDivove_MusicNone, 1095) \
    X(ArcadeCoin, 1096) \
    X(GotoInventoryForPackage, 1098) X(ArcadeCoin_Buying, 1099) X(PetCoin, 1100) X(PetCoin_Empty, 1101) \
    X(Treasure_Empty_Gold, 1143) X(Treasure_Empty_Silver, 1144) X(Treasure_Empty_Bronze, 1145) \
    X(Skin_EmptyError, 1147) \
    /* These numbers are this client's own. The cut lines are numbers joined by "|". */ \
    X(Ingame_Cutline, 20001) X(ModeSetting_RandomMusic_Error1, 20002) X(ModeSetting_RandomMusic_Error2, 20003) \
    X(ModeSetting_RandomMusic_Error3, 20004) X(Sync_Msg_OverDelay, 20005) X(QuestBook_LimitTime_Year, 20006) \
    X(QuestBook_LimitTime_Month, 20007) X(QuestBook_LimitTime_Day, 20008) X(QuestBook_LimitTime_Hour, 20009) \
    X(QuestBook_LimitTime_Minute, 20010) X(QuestBook_Expiration_UnderMinute, 20011) \
    X(QuestBook_LimitTime_YearToHour, 20012) X(QuestBook_LimitTime_YearToMinute, 20013) X(Exp, 20014) \
    X(Ranking_TypeList08_CouplePointRanking, 20015) X(Ranking_LadderRank01, 20016) X(Ranking_LadderRank02, 20017) \
    X(Ranking_LadderRank03, 20018) X(Ranking_LadderRank04, 20019) X(Ranking_LadderRank05, 20020) \
    X(Ranking_LadderRank06, 20021) X(Ranking_LadderRank07, 20022) X(Ranking_LadderRank08, 20023) \
    X(Ranking_LadderRank09, 20024) X(Ranking_LadderRank10, 20025)
// clang-format on
ENUM(TextEnum, TEXTENUM_LIST)
