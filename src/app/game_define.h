#pragma once

enum class PacketType : int;

// The fixed numbers and names that the whole client shares.
struct GameDefine {
    // Chat and servers.
    static constexpr int MAX_CHAT = 40, MAX_SPCHAT = 100, MaxChatHistory = 100, Maximum_ServerUser = 200,
                         Maximum_ServerUser_Together = 250, InviteMaxIndex = 4, NoviceLevel = 5,
                         NoviceServerLimit = 400, SystemMassegeIndex = 10000;
    static constexpr float ChangeWaitTime = 0.5f;

    // Network timing.
    static constexpr int Port = 11001, Net_DelayTime = 10, Min_WatingTime = 10, Max_Time = 1, Alive_Time = 10,
                         ServerTime_cycle = 300;
    static constexpr float TimeCheck_Delay = 3000000.0f;

    // Items that do something when they are used.
    static constexpr int CreateFamItemID = 1, NickNameChangeID = 8, FamItem_HandoverID = 23, FamItem_NameChangeID = 24,
                         TitleResetID = 49, TitleKeepID = 50, TitleDeleteID = 51, FamItem_GoldenBellID = 61,
                         CoupleDoggebiItemID = 105, OtherGenderDoggebiItemID = 106, MacroExtendItemID = 111,
                         ConnectionInitializeItemID = 112, MagicClostItem = 140, InitializeLevelItem = 213,
                         AddSlotItem = 216, BoastBroochBroadCast = 225, BoastBrooch = 226, BoastCollection = 227,
                         ArcadeCoinPackageItemID = 1473, FUNC_BROOCH_BOAST = 50, FUNC_COLLECTION_BOAST = 51,
                         BoroochUseIndex = 1, DyeingUserIndex = 2;

    // Pet items.
    static constexpr int Pet_NameChangeItemIDs = 1427, Pet_CleanItemIDs = 1428, Pet_EvolutionItemIDs = 1429,
                         Pet_GradeStornID = 430, Pet_FEED_1 = 1421, Pet_FEED_2 = 1422, Pet_FEED_3 = 1423,
                         Pet_BATHE_1 = 1424, Pet_BATHE_2 = 1425, Pet_BATHE_3 = 1426;

    // Saved looks.
    static constexpr int CoordinationSlot = 5, CoordinationMaxAdd = 3;

    // Tickets that the explorer and dance-fighter modes ask for.
    static constexpr int ExplorerBubble = 259, ExplorerClassic = 260, ExplorerRuzizozBubble = 275,
                         ExplorerRuzizozClassic = 276, ExplorerZodaRazoBubble = 326, ExplorerZodaRazoClassic = 327,
                         DanceFighterBubble = 442, DanceFighterClassic = 442;

    // Other ids of modes and events.
    static constexpr int QuizEventRoomID = 301, QuizTable_DefaultID = 2611, QuizTeabTable_DefaultID = 2613,
                         QuizEventCount = 12, ZombieBoardID_Female = 771, ZombieBoardID_Male = 772, Ash_Female = 20003,
                         Ash_Male = 20004, DailyChallenge_Continue = 18;

    // Classic input.
    static constexpr int Classic_PreInput = 15;
    static constexpr float ClassicModeSync = 0.1f;

    // Bubble judgement, in seconds, and scores.
    static constexpr float TimeRange_Crazy = 0.02f, TimeRange_Wow = 0.1f, TimeRange_Cool = 0.2f, TimeRange_Bad = 0.3f,
                           EffectDelayTime = 0.2f;
    static constexpr int Score_Crazy = 1400, Score_Wow = 800, Score_Cool = 400, Score_Bad = 200, Bonus_Crazy = 3000,
                         Bouns_Wow = 1500, Bonus_All = 500, Score_Legnth = 8, Fever_Length = 2, Fever_Count = 50;

    // Bubble notes and paths.
    static constexpr int RingSize = 320, RingTargetSize = 135, PathVertexGroup = 4, PathTriangleGroup = 6,
                         ReduceSize = 50;
    static constexpr float RingDistance = 0.578125f, RingDeceaseTime = 0.7f, Drag_Rate = 0.5f, FixedTime = 0.02f,
                           DragJudgeArea = 300.0f, TimeScale = 1.0f, KeyNotePathRadius = 30.0f;

    // Damage and deal steps of the boss modes.
    static constexpr int HitTimeDamage1 = 8000, HitTimeDamage2 = 12000, HitTimeDamage3 = 16000, HitTimeDamage4 = 20000,
                         ClassicDeal1 = 6000, ClassicDeal2 = 10000, ClassicDeal3 = 16000, ClassicDeal4 = 20000,
                         BubbleDeal1 = 4000, BubbleDeal2 = 8000, BubbleDeal3 = 12000, BubbleDeal4 = 16000,
                         BubbleDeal5 = 20000;

    // Screen and camera.
    static constexpr int AspectRatio_Width = 1280, AspectRatio_Height = 720, MaxLongCam_Count = 3;
    static constexpr float AspectRatio_fWidth = 1280.0f, AspectRatio_fHeight = 720.0f, CharSpeed = 1.0f,
                           LabelSpeed = 60.0f, MaxZoom = 20.0f, MinZoom = 11.5f, InitCameraZoom = 20.0f,
                           ZoomSensitivity = 0.005f, ZoomSensitivity2 = 0.02f, DragSensitivity = 0.002f,
                           InGameChar_Y = 0.0f, InGameSpot_Y = 0.1f, Shop_Char_X = 0.0f, Shop_Char_Y = 0.05f,
                           WR_Char_Y = 0.05f, QuizTableKidHeight = 0.65f, EventAccBig = 1.5f, EventAccSmall = 0.5f;

    // Rooms and results.
    static constexpr int UserMaxCount = 6, ObserverMaxCount = 8, GhoseMaxCount = 1, MaxResultFlagCount = 32,
                         RandomMusicID = 0, CouponGaugeMax = 1000;
    static constexpr float ShadowVSPoint = 0.9f;
    static constexpr bool IsRandomMusic = true;

    // Default ids.
    static constexpr int Balloon_DefaultID = 1, Brooch_DefaultID = 0, DefaultFlower = 1, DefaultBg = 2, DefaultPose = 3,
                         DefaultSkin = 4, ProfilePose = 1, ProfileBg = 2, ProfileSkin = 3, FamProfileBg = 1,
                         FamProfileSkin = 2, FamProfileAttance = 3;

    // Audio.
    static constexpr int BestLatency_BufferSize = 256, BestPrefomence_BufferSize = 1024;
    static constexpr const char* DSPBufferSize = "DSPBufferSize";
    static constexpr const char* GCOptimize = "GCOptimize";

    // Names of the avatar preview objects.
    static constexpr const char* CharacterWindowCharName = "Info_Char";
    static constexpr const char* ShopWindowCharName = "Shop_Char";
    static constexpr const char* NormalWindowCharName = "Window_Char";
    static constexpr const char* CoordiWindowCharName = "Slot_Char";
    static constexpr const char* CoupleWindowSenderName = "Couple_Sender";
    static constexpr const char* CoupleWindowReceiverName = "Couple_Receiver";

    // The names of the editions; any other is edition 0.
    static constexpr const char* ProductNameSerenta = "퀘이베라 : 세렌타";
    static constexpr const char* ProductNameOrivel = "퀘이베라 : 오리벨";
    static constexpr const char* ProductNameBonkela = "퀘이베라 : 본켈라";

    // By difficulty. The word is also part of a song's chart name.
    static constexpr const char* LevelOfDifficultyString[] = {"none", "easy", "normal", "hard"};
    // Sprites by MISSION_JUDGE; empty where a style has no such grade.
    static constexpr const char* BubbleMissionJudgeString[] = {
        "Mission_Judge_miss",   "Mission_Judge_bad",     "", "Mission_Judge_cool", "", "Mission_Judge_ALLCOMBO",
        "Mission_Judge_ALLWOW", "Mission_Judge_ALLCRAZY"};
    static constexpr const char* ClassicMissionJudgeString[] = {
        "judge_miss", "judge_bad", "judge_normal", "judge_cool", "judge_wow", "", "", ""};

    static std::string CoordinationPath();  // the folder of saved looks

    // The type of the message that is being handled, for error reports.
    static inline PacketType PrePacket{};
};

// Scores and grades of the Classic style. A mission is graded by the share of its beat value that was played: a full
// group of keys and a beat on time are worth 6 each.
struct ClassicDefine {
    static constexpr int FeverCount = 50;
    static constexpr uint32_t DefaultScore = 1000;  // of each right key
    static constexpr uint32_t SpaceScore_100 = 4000, SpaceScore_90 = 3000, SpaceScore_80 = 2000, SpaceScore_70 = 1000,
                              SpaceScore_60 = 0, SpaceScore_50 = 0;
    static constexpr float KeyWeight_2 = 1.1f, KeyWeight_3 = 1.2f;  // for a full group of two or three keys
    static constexpr int KeySuccessValue = 6;
    static constexpr int KeySpaceValue_100 = 6, KeySpaceValue_90 = 5, KeySpaceValue_80 = 5, KeySpaceValue_70 = 4;
    static constexpr float Cool = 83, Normal = 67, Bad = 50;  // lowest percentages; exactly 100 is a wow
    // Seconds before and after the beat.
    static constexpr float Space_Pre100 = 0.02f, Space_Over100 = 0.02f;
    static constexpr float Space_Pre90 = 0.05f, Space_Over90 = 0.05f;
    static constexpr float Space_Pre80 = 0.1f, Space_Over80 = 0.1f;
    static constexpr float Space_Pre70 = 0.15f, Space_Over70 = 0.15f;
};

// The two engine scenes. All places of the game are built inside the second.
struct SceneString {
    static constexpr const char* Logo = "Logo";
    static constexpr const char* Main = "Main";
};

struct KeyStringDefine {
    static constexpr const char* RANKING_STATE_KEY = "RankingMatchState";
};
