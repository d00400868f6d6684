#pragma once
#include "platform/scene/enums.h"

// The texts that the program names by itself. The text table, which is downloaded, holds more: results of the servers
// plus 10000, for example, are ids as well.
// clang-format off
#define TEXTENUM_LIST(X) \
    X(Shop_Buy_Error_ItemID, 19) X(Shop_Buy_Error_BuyType, 20) X(Shop_Buy_Error_Amount_over, 21) \
    X(Shop_Buy_Error_Level, 22) X(Shop_Buy_Error_Day, 23) X(Shop_Buy_Error_Cost, 24) X(Shop_Buy_Error_Gender, 25) \
    X(Shop_Buy_Error_Inventory, 26) X(Shop_Delete_Error_Slot, 28) X(Shop_Delete_Error_Prohibition, 30) \
    X(Shop_Wear_Failure, 32) X(Popup_Room_Error_NotIntoRoom, 35) X(Popup_Room_InputRoomNumber, 38) \
    X(Popup_Room_Error_Full, 41) X(Mail_Error_Type, 44) X(Msg_Fail, 45) X(Popup_MSN_AddBlock, 47) \
    X(Popup_MSN_AddFriend, 48) X(Popup_Error_ReadyToShop, 51) X(Popup_Room_NotWaitingRoom, 54) \
    X(Popup_Shop_Delete, 55) X(Popup_MSN_AcceptError, 58) X(EnterRoom_Error_1, 63) X(EnterRoom_Error_2, 64) \
    X(EnterRoom_Error_3, 65) X(EnterRoom_Error_4, 66) X(EnterRoom_Error_5, 67) X(EnterRoom_Error_6, 68) \
    X(Popup_MSN_Error_AddFriend, 70) X(Invite_InputName, 83) X(Invite_UserError_Personally, 84) \
    X(Invite_CompleteEvent, 85) X(Invite_Success, 86) X(Blueprint_Error_NotSelect, 91) \
    X(Blueprint_Error_NotFindBlueprint, 92) X(Blueprint_Error_NotEnoughMaterial, 93) X(Blueprint_Error_Gender, 94) \
    X(Blueprint_Create, 96) X(Blueprint_InputID, 97) X(Macro_Default1, 100) X(Macro_Default2, 101) \
    X(Macro_Default3, 102) X(Macro_Default4, 103) X(Macro_Default5, 104) X(Macro_Default6, 105) \
    X(Ranking_Error_Gender, 112) X(Notice_ItemTake, 114) X(Mail_Error_Amount, 115) X(Mail_Error_Day, 116) \
    X(ShopMenuState_00_Shop, 146) X(ShopMenuState_01_Closet, 147) X(ShopMenuState_02_Cart, 148) \
    X(Tutorial_ItemPopup_Msg, 161) X(Tutorial_CantOpen_InWaitingRoom, 162) X(Fam_Error_UserInfoUpdate, 163) \
    X(Fam_Error_CreatePopup_NameNull, 165) X(Fam_Error_CreatePopup_Unknown, 166) \
    X(Fam_Error_CreatePopup_FamMember, 168) X(Fam_Error_CreatePopup_WaitingToJoin, 169) \
    X(Fam_Error_CreatePopup_ItemError, 170) X(Fam_Error_Destroy_FamMeber, 172) X(Fam_ChatMessage_Join, 176) \
    X(Fam_ChatMessage_Banishment, 183) X(Fam_Popup_Banishment, 184) X(Fam_ChatMessage_GradeUp, 191) \
    X(Fam_ChatMessage_GradeDown, 192) X(Fam_Popup_GradeUp, 193) X(Fam_Popup_GradeDown, 194) X(Fam_Popup_BreakUp, 195) \
    X(Fam_ChatMessage_Leave, 196) X(Fam_Popup_Leave, 204) X(Fam_ChatMessage_BreakUp, 207) \
    X(Fam_PopupMessage_BreakUp, 208) X(Fam_PopupMessage_JoinFamDuplication, 209) X(Fam_ItemError01, 210) \
    X(Fam_ItemError02, 211) X(Fam_ItemError03, 212) X(Fam_ItemError04, 213) X(Fam_PopupMessage_Handover_Error01, 216) \
    X(Fam_PopupMessage_Handover_Error02, 217) X(Fam_PopupMessage_FamNameChange01, 218) \
    X(Fam_PopupMessage_Handover01, 220) X(Success_ChangeNickName, 223) X(ChangeNick_Popup, 227) X(Exp, 232) \
    X(RankingMatch_FailMatching, 241) X(Popup_Room_InputRoomTitle, 245) X(EnterRoom_Error_7, 256) \
    X(Attendance_Error01, 290) X(Tutorial_ContinueClassicMode, 344) X(ShopMenuState_03_FAMShop, 345) \
    X(Tutorial_Progress, 347) X(Tutorial_Complete, 348) X(Fam_HandoverMaster, 350) X(Fam_NameChange, 351) \
    X(Fam_Success, 363) X(Popup_Room_OverName, 392) X(WaitingRoom_Msg_Kick, 399) X(FreeBBS_Error_WriteText, 400) \
    X(FreeBBS_Error_DeleteText, 401) X(FreeBBS_Msg_DeleteText, 409) X(Invite_ErrorGuest, 450) \
    X(Popup_Shop_DeleteReturnBeat, 466) X(Changed_GraphicOption, 467) X(Couple_Request_Failed2, 473) \
    X(Couple_BreakUp_Suggestion_Popup, 483) X(Couple_BreakUp_Notice_Popup, 486) X(Ranking_AccessTime, 492) \
    X(Game_DropOut_Error1, 495) X(Game_DropOut_PopUp, 496) X(Game_DropOut_Error2, 497) X(Game_DropOut_Error3, 498) \
    X(Game_DropOut_PopUp2, 499) X(Game_DropOut_Error4, 500) X(Couple_Request, 501) X(Game_DropOut_Error5, 503) \
    X(Couple_IsNotCouple, 505) X(Couple_Breakup_Error, 510) X(Item_TitleReset, 513) X(Item_TitleReset_Success, 514) \
    X(Item_TitleReset_Error01, 515) X(Item_TitleKeep, 516) X(Item_TitleKeep_Success, 517) \
    X(Item_TitleKeep_Error01, 518) X(Item_TitleDelete_Error01, 520) X(Item_UserSuccess, 525) \
    X(Item_TitleKeep_Error02, 526) X(Item_TitleDelete_Failed, 527) X(Popup_Shop_DeleteReturnpinkdust, 532) \
    X(Popup_Shop_DeleteReturnbluedust, 533) X(Popup_Shop_DeleteReturnreddust, 534) \
    X(Popup_Shop_DeleteReturnpurpledust, 535) X(SuccessUseGoldenBell, 543) X(CantUseReady, 546) \
    X(Blueprint_ResetError, 549) X(Blueprint_PayError, 550) X(Blueprint_NoMoney, 551) \
    X(FamEvent_Open_UnavailableWord, 559) X(FamEvent_Contribution_Setting, 582) X(FamEvent_Contribution_Money, 586) \
    X(FamEvent_Contribution_RemainMoney, 587) X(FamEvent_Contribution_NoTitle, 589) \
    X(FamEvent_Contribution_Tip1, 590) X(FamEvent_Open_PeopleShortage, 595) X(FamEvent_Open_MoneyShortage, 596) \
    X(FamEvent_Contribution_Success, 597) X(FamEvent_Contribution_Popup, 600) X(WaitingRoom_PasswordWarnning, 601) \
    X(ModeError_NotFam, 603) X(Emotion_DoGGebiFailed_Red, 615) X(Emotion_DoGGebiFailed_Blue, 616) \
    X(SystemMsg_EnterVip, 618) X(SystemMsg_EnterVvip, 619) X(Popup_Error_ObserverToShop, 621) X(RankingPenalty, 632) \
    X(MacroExtendItemUse, 637) X(MacroExtendCannotUseIngame, 638) X(ConnectionInitializeItemUse, 639) \
    X(BlockIngameChatting_On, 674) X(BlockIngameChatting_Off, 675) X(Attendance_Stamp03, 684) \
    X(Attendance_Stamp04, 685) X(Meeting_Bubble, 689) X(Meeting_Classic, 690) X(DualRide_Suggetion, 693) \
    X(RoomPunching_Hint, 696) X(End_Event, 697) X(Error_CannotUseAtEvent, 700) X(Alldownload_Question, 704) \
    X(RoomPunching_Title, 705) X(MagicCloset_Use, 713) X(MagicCloset_Fail, 714) X(MagicCloset_Notice, 715) \
    X(MagicCloset_LuckyCoinError, 725) X(MagicCloset_Success, 726) X(CannotUserableFuntion, 729) \
    X(Couple_NotCouple, 734) X(ErrorCode, 742) X(LockkingRoom1, 747) X(LockkingRoom2, 748) X(Fam_Error_RecvInfo, 757) \
    X(UseItem_InitializeLevel, 759) X(DeleteAll_GuestBook, 760) X(CharacterInfo_Error01, 761) \
    X(QuizEvent_State00, 763) X(QuizEvent_State01, 764) X(QuizEvent_State02, 765) X(QuizEvent_State03, 766) \
    X(Time_AM, 767) X(Time_PM, 768) X(QuizEventReward1, 769) X(QuizEventReward2, 770) X(QuizEventReward3, 771) \
    X(OverStateValueThisItem, 782) X(BoastBroochBroadCast, 786) X(BoastBrooch, 787) X(BoastCollection, 788) \
    X(QuizEvent_StatePopup01, 792) X(FAQLink, 802) X(PrivacyPolicy, 803) X(Terms_of_Service, 804) \
    X(BroochStateValue_Beat, 816) X(BroochStateValue_Exp, 817) X(BroochStateValue_Fam, 818) \
    X(BroochStateValue_Couple, 819) X(BroochStateValue_Lucky, 820) X(Error_CannotUseInOrivel, 826) \
    X(OrivelCredit, 827) X(Dice_Lobby_BeatMode_Warning, 835) X(Ranking_AccessTime3, 839) X(CannotUserOnDualRide, 840) \
    X(Notify_LevelUP_Character, 903) X(Notify_LevelUP_Fam, 904) X(Notify_LevelUP_Couple, 905) \
    X(GreatExplorer_Waitingroom, 907) X(ShopMenuState_04_SaleShop, 914) X(CannotUseItem, 923) \
    X(BoastDyeingBroadCast, 924) X(Attendance_FamFinish, 941) X(Notify_Purchase_Fam, 944) X(Frozen_Help, 946) \
    X(ResourceCheck, 947) X(Figure_Help, 948) X(PoolPartyHelp, 969) X(MARKET_REGIST_NONITEM, 1002) \
    X(MARKET_REGIST_FAILED, 1003) X(MARKET_REGIST_SALEITEM, 1004) X(WinterSurvival_Help, 1007) \
    X(QuestBook_NoQuestBook, 1018) X(DealerShop_NotOpen, 1048) X(ThanksShop_close, 1070) X(NPCShop_Close, 1071) \
    X(TICKET_EMPTY, 1076) X(UseOnlyLobby, 1097) X(Pet_PaperDrawFail, 1109) X(Pet_NotEquip, 1118) \
    X(CreateCharacter_InputName, 73) X(Server_Full, 130) X(Server_Error_Novice, 633) \
    X(AcountChange_Google_MSG, 20031) X(AcountChange_AppleGameCenter_MSG, 20032) X(AccountChanger_Fail, 20033) \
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
    X(AcountChange_Notice, 999) X(BonusCash, 1005) X(Sync_Msg_OverDelay, 1008) \
    X(FamBeat, 1035) X(FamCash, 1036) X(VipRoomSlot_Couple_Desc, 1037) \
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
    X(ModeSetting_RandomMusic_Error3, 20004) X(QuestBook_LimitTime_Year, 20006) \
    X(QuestBook_LimitTime_Month, 20007) X(QuestBook_LimitTime_Day, 20008) X(QuestBook_LimitTime_Hour, 20009) \
    X(QuestBook_LimitTime_Minute, 20010) X(QuestBook_Expiration_UnderMinute, 20011) \
    X(QuestBook_LimitTime_YearToHour, 20012) X(QuestBook_LimitTime_YearToMinute, 20013) \
    X(Ranking_TypeList08_CouplePointRanking, 20015) X(Ranking_LadderRank01, 20016) X(Ranking_LadderRank02, 20017) \
    X(Ranking_LadderRank03, 20018) X(Ranking_LadderRank04, 20019) X(Ranking_LadderRank05, 20020) \
    X(Ranking_LadderRank06, 20021) X(Ranking_LadderRank07, 20022) X(Ranking_LadderRank08, 20023) \
    X(Ranking_LadderRank09, 20024) X(Ranking_LadderRank10, 20025) \
    X(CantnotUse_Ingame, 20041) X(ExistNotDownloadedMusic, 20042) X(Ingame_MSG_ChallengeExit, 20043) \
    X(Ingame_MSG_SingleModeExit, 20044) X(Text_Random, 20045) X(CannotSelectMusic_Random, 20046) \
    X(Invite_Exception_User, 20061)
// clang-format on
ENUM(TextEnum, TEXTENUM_LIST)
