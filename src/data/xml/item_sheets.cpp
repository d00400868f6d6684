/*
 * Reads the sheets of items, coupons, boxes, pets and recipes into their records. Sold items are
 * built in layers: ReadFile sets the asset, icon and version, SaleColumns the texts, conditions
 * and prices, and SoldItemColumns joins the two for the readers of general and page items. Later
 * steps look at fields that earlier ones filled, such as the file name or the type, so the order
 * of the calls matters. The random box reader also needs the local player, whose gender picks the
 * columns.
 */
#include "avatar/model/player_info.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_table_class.h"
#include "data/xml/sale_columns.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "diag/debug.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "shop/shop_records.h"

void SaleColumns(SheetRow& row, ItemInfo& item) {
    row("strItemName", item.ItemName, ChangeSpecial)("strDesc", item.Description, ChangeSpecial);
    row("eGender", item.Gender, XmlIO::StringToGender)("byClass", item.Figure, XmlIO::StringToFigure);
    row("bSellEnable", item.IsSellEnable, XmlIO::StringToBoolean);
    row("byCondition", item.Condition, XmlIO::StringToCondition);
    row("byPriceType", item.PriceType, XmlIO::StringToPriceType);
    row("strBuyDate", item.BuyDate, XmlIO::StringToBuyDate);
    // One cell holds the five prices in a fixed order. The values 10, 60, 200, 900 and 0 give 10
    // for a day, 60 for a week, 200 for a month, 900 for indefinite use and 0 as the fixed price.
    std::vector<int> prices = row.Integers("iPrices", 5);
    item.PriceDay = prices[0];
    item.PriceWeek = prices[1];
    item.PriceMonth = prices[2];
    item.PriceIndefinite = prices[3];
    item.PriceFixed = prices[4];
}

namespace {

// Where the assets of an item kind lie: the item's own, its icon and, for some, its mask.
struct ItemFolders {
    std::string model;
    std::string icons;
};

std::shared_ptr<ABInfo> ItemAsset(const std::string& folder, const std::string& name, int version) {
    return std::make_shared<ABInfo>(name, version, folder + name);
}

// Derives both assets from the one file name. "hat" with the folders of general items gives the
// path "Char/General/hat" and the icon "/QuaveraM/(os)/itemicon/hat_icon", both with the same
// version. The folders must end in a slash, since the name is simply appended.
void ReadFile(SheetRow& row, ItemInfo& item, const ItemFolders& folders, int version) {
    std::string file = row.Text("strFileName");
    item.FileName = file;
    item.SetAssetName(file);
    item.SetVersion(version);
    item.SetPath(folders.model + file);
    item.IconABInfo = ItemAsset(folders.icons, file + "_icon", version);
}

// For sheets with a single price column: whichever price field is asked for gives the same amount.
void SetAllPrices(ItemInfo& item, int price) {
    item.PriceFixed = item.PriceDay = item.PriceWeek = item.PriceMonth = item.PriceIndefinite = price;
}

void SoldItemColumns(SheetRow& row, ItemInfo& item, const ItemFolders& folders) {
    // Stays 1 when the Version cell is empty, and applies to the item and its icon alike.
    int version = 1;
    row.IfFilled("Version", version);
    ReadFile(row, item, folders, version);
    row("iItemSN", item.ID)("limit_total_quantity", item.TotalLimit);
    SaleColumns(row, item);
}

// What dresses a couple's or a player's page.
template <class Item>
void PageItemColumns(SheetRow& row, Item& item, const std::string& folder) {
    SoldItemColumns(row, item, {folder, "/quaveram/(os)/itemicon/"});
    // The type has to be read before the mask test below, which depends on it.
    row("eRelativeType", item.Type, XmlIO::GetCoupleType)("ServerSendSN", item.ItemGroup);
    row("limit_level", item.LimitLevel)("perEXP", item.PerExp)("perBeat", item.PerBeat);
    row("addFamPoint", item.AddFamPoint)("addCouplePoint", item.AddCouplePoint);
    // Only skins have a mask. It lies in the item's own folder, not in the icon folder, and takes
    // the file name and version that SoldItemColumns has already set.
    if (item.Type == COUPLE_TYPE::Skin)
        item.MaskABInfo = ItemAsset(folder, item.FileName.str() + "_mask", item.Version());
}

// "1" keeps the usual view; else position, rotation and size: "0,1,-3|0,0,0|1.4".
void ReadCamera(SheetRow& row, CoupleInfo& item) {
    std::string text = row.Text("arrayCameraValue");
    if (Text::Trim(text) == "1") return;
    std::vector<std::string> parts = Text::Split(text, '|');
    std::vector<float> numbers;
    // Takes at most three numbers from each of the first two parts and one from the third, so
    // seven is the most that can be collected. Further parts or pieces are ignored.
    for (size_t part = 0; part < std::min<size_t>(parts.size(), 3); ++part) {
        // The third part is the size alone, so it is parsed whole and not split at commas.
        std::vector<std::string> pieces = part == 2 ? std::vector{parts[2]} : Text::Split(parts[part], ',');
        for (size_t i = 0; i < std::min<size_t>(pieces.size(), 3); ++i)
            if (auto number = Culture::ParseFloat(pieces[i])) numbers.push_back(*number);
    }
    // Pieces that are not numbers were dropped above, so exactly seven means that no slot is
    // missing and the indexes below line up. "0,1,-3|0,0,0|1.4" gives position 0, 1, -3, rotation
    // 0, 0, 0 and size 1.4, while "0,1|0,0,0|1.4" gives six numbers and fails. The indexing relies
    // on Fail not returning.
    if (numbers.size() != 7) row.Fail(fmt::format("has '{}' instead of a camera", text));
    item.SetCameraPosition({numbers[0], numbers[1], numbers[2]});
    item.SetCameraRotation({numbers[3], numbers[4], numbers[5]});
    item.CameraSize = numbers[6];
}

FILTER_TYPE CouponCategory(SheetRow& row) {
    using enum FILTER_TYPE;
    std::string type = row.Text("iItem_type");
    // Type "1" covers several categories, which the iPart cell tells apart; for other types iPart
    // is not read.
    if (type != "1") return FromWord<FILTER_TYPE>(type, {{"126", ALL}, {"7", ACCESSORY}, {"8", GENERAL}, {"9", SET}});
    return FromWord<FILTER_TYPE>(row.Text("iPart"),
                                 {{"1", HAIR}, {"2", FACE}, {"3", TUNIC}, {"4", PANTS}, {"5", SHOES}});
}

const PlayerInfo& LocalPlayer() {
    // Throws instead of returning null, so callers can use the reference at once.
    if (!PlayerInfo::Inst()) throw SheetError("there is no player to read it for");
    return *PlayerInfo::Inst();
}

}  // namespace

XmlIO::Table<int, GeneralInfo> XmlIO::ReadGeneralItemTable(Xml xml) {
    // The key is taken from the ID member, so the row function has to fill it; here
    // SoldItemColumns does.
    return ReadKeyed<GeneralInfo>(xml, &GeneralInfo::ID, [](SheetRow& row, GeneralInfo& item) {
        SoldItemColumns(row, item, {"Char/General/", "/QuaveraM/(os)/itemicon/"});
        row("eRelativeType", item.GeneralItemType)("ServerSendSN", item.ItemGroup);
        row("randombox_luckycoin", item.RandomBox_LuckyCoin)("randombox_max_draw", item.RandomBox_MaxDraw);
        row("bonus_exp", item.Bonus_Exp)("bonus_beat", item.Bonus_Beat);
        row("bonus_fam", item.Bonus_Fam)("bonus_love", item.Bonus_Couple);
        row.Optional("eEvent", item.EventState, StringToEventState);
        // No column gives this type: it is recognised by "Bone" in the file name, with that
        // capitalisation, so renaming a file can change how its item is treated. Other items keep
        // the default type.
        if (item.FileName.find("Bone") != std::string_view::npos) item.Type = GENERAL_TYPE::BONE;
    });
}

XmlIO::Table<int, CoupleInfo> XmlIO::ReadCoupleItemTable(Xml xml) {
    return ReadKeyed<CoupleInfo>(xml, &CoupleInfo::ID, [](SheetRow& row, CoupleInfo& item) {
        PageItemColumns(row, item, "/quaveram/(os)/couple/");
        // The camera cell is read for poses only, so other types may leave it in any form. The
        // type comes from PageItemColumns.
        if (item.Type == COUPLE_TYPE::Pose) ReadCamera(row, item);
    });
}

XmlIO::Table<int, ProfileItemInfo> XmlIO::ReadProfileItemTable(Xml xml) {
    return ReadKeyed<ProfileItemInfo>(xml, &ProfileItemInfo::ID, [](SheetRow& row, ProfileItemInfo& item) {
        PageItemColumns(row, item, "/quaveram/(os)/profile/");
        row("CameraType", item.CameraType);
    });
}

XmlIO::Table<int, FamProfileItemInfo> XmlIO::ReadFamProfileItemTable(Xml xml) {
    return ReadKeyed<FamProfileItemInfo>(xml, &FamProfileItemInfo::ID, [](SheetRow& row, FamProfileItemInfo& item) {
        PageItemColumns(row, item, "/quaveram/(os)/profile/");
        row("CameraType", item.CameraType);
    });
}

// Joins three documents by iItemSN. The items are read first, because the material and reward rows
// are attached to blueprints that must already be in the table. A material or reward row without
// its blueprint fails.
XmlIO::Table<int, BlueprintInfo> XmlIO::ReadBlueprintTable(Xml items, Xml materials, Xml rewards) {
    Sheet itemSheet(items, "item"), materialSheet(materials, "attr"), rewardSheet(rewards, "reward");
    Table<int, BlueprintInfo> blueprints;
    for (SheetRow row : itemSheet) {
        auto item = std::make_shared<BlueprintInfo>();
        // There is no version column here, so item and icon get version 1.
        ReadFile(row, *item, {"Char/Blueprint/", "/QuaveraM/(os)/itemicon/"}, 1);
        row("iItemSN", item->ID)("strItemName", item->ItemName, ChangeSpecial);
        row("strDesc", item->Description, ChangeSpecial)("byRatingType", item->RatingType, StringToRatingType);
        row("bSellEnable", item->IsSellEnable, IsTrue)("byCondition", item->Condition, StringToCondition);
        row("byPriceType", item->PriceType, StringToPriceType)("limit_level", item->LimitLevel);
        row("bTradeEnable", item->IsTradeEnable, StringToBoolean);
        row("bPresentEnable", item->IsPresentEnable, StringToBoolean);
        row("bSmallSizeIcon", item->IsSmallSizeIcon, StringToBoolean);
        row("bReloadEnable", item->IsReloadEnable, StringToBoolean);
        SetAllPrices(*item, row.Get<int>("iPrice"));
        row.Add(blueprints, item->ID, item);
    }
    // Finds the blueprint that a material or reward row belongs to. The reference points into the
    // shared record in the table, so what callers change through it is part of the result.
    auto blueprintOf = [&](SheetRow& row) -> BlueprintInfo& {
        auto found = blueprints.find(row.Get<int>("iItemSN"));
        if (found == blueprints.end()) row.Fail("belongs to no blueprint");
        return *found->second;
    };
    for (SheetRow row : materialSheet) {
        OrderedMap<int, int> needed;
        int count = row.Get<int>("material_count");
        // The columns are numbered from 1: a material_count of 2 reads material_sn_1,
        // material_count_1, material_sn_2 and material_count_2. A count of 0 gives an empty map.
        for (int i = 1; i <= count; ++i) {
            int material = row.Get<int>(fmt::format("material_sn_{}", i));
            row.Add(needed, material, row.Get<int>(fmt::format("material_count_{}", i)));
        }
        // Assigns the whole map, so a second material row for the same blueprint replaces the
        // first one's materials instead of adding to them.
        blueprintOf(row).Materials = std::move(needed);
    }
    for (SheetRow row : rewardSheet) {
        auto reward = std::make_shared<CreateItemInfo>();
        row("iItemSN", reward->ID)("UID", reward->UID);
        row("eGender", reward->Gender, StringToGender)("byClass", reward->Figure, StringToFigure);
        row("sender", reward->Sender)("subject", reward->Subject)("message", reward->Message);
        row("item_type", reward->Type, StringToTableType)("item_seq", reward->ItemNum);
        row("item_owner", reward->Day, StringToDay);
        // Rewards are appended, so a blueprint may have several rows, kept in sheet order.
        blueprintOf(row).Optional.push_back(reward);
    }
    return blueprints;
}

XmlIO::Table<int, MaterialInfo> XmlIO::ReadMaterialTable(Xml xml) {
    return ReadKeyed<MaterialInfo>(xml, &MaterialInfo::ID, [](SheetRow& row, MaterialInfo& item) {
        ReadFile(row, item, {"Char/General/", "/QuaveraM/(os)/itemicon/"}, 1);
        row("iItemSN", item.ID)("strItemName", item.ItemName, ChangeSpecial);
        row("strDesc", item.Description, ChangeSpecial)("iItem_Group", item.ItemGroup);
        row("byRatingType", item.RatingType, StringToRatingType)("bSellEnable", item.IsSellEnable, StringToBoolean);
        row("byCondition", item.Condition, StringToCondition)("byPriceType", item.PriceType, StringToPriceType);
        row("limit_total_quantity", item.TotalLimit)("limit_single_quantity", item.SingleLimit);
        row("limit_level", item.LimitLevel)("bTradeEnable", item.IsTradeEnable, StringToBoolean);
        // The sheet has one price, which goes into all five price fields.
        SetAllPrices(item, row.Get<int>("iPrice"));
    });
}

XmlIO::Table<int, JewelInfo> XmlIO::ReadJewelTable(Xml xml) {
    Table<int, JewelInfo> jewels;
    for (SheetRow row : Sheet(xml)) {
        auto jewel = std::make_shared<JewelInfo>();
        row("iGradeType", jewel->GradeType)("iStateType", jewel->StateType)("iMin", jewel->Min)("iMax", jewel->Max);
        // The key comes from itemseq, which is not stored in the record itself.
        row.Add(jewels, row.Get<int>("itemseq"), jewel);
    }
    return jewels;
}

XmlIO::Table<int, ABInfo> XmlIO::ReadBroochTable(Xml xml) {
    Table<int, ABInfo> brooches;
    for (SheetRow row : Sheet(xml)) {
        std::shared_ptr<ABInfo> info = ReadABInfo(row);
        // ReadABInfo gives null for a row without a name, and the next lines would dereference it.
        if (!info) row.Fail("names no asset");
        // The sheet names the brooch, but the table is to hold its icon, so name and path both get
        // the suffix: a path ending in "ring" then ends in "ring_icon".
        info->AssetName = info->AssetName.str() + "_icon";
        info->Path = info->Path.str() + "_icon";
        row.Add(brooches, row.Get<int>("ItemID"), info);
    }
    return brooches;
}

XmlIO::Table<int, FamItemInfo> XmlIO::ReadFamTable(Xml xml) {
    return ReadKeyed<FamItemInfo>(xml, &FamItemInfo::ID, [](SheetRow& row, FamItemInfo& item) {
        row("iItemSN", item.ID)("item_type", item.TableType, StringToTableType)("item_seq", item.SubID);
        row("limit_fam_lv", item.FamLevel)("bSellEnable", item.IsSellEnable, StringToBoolean);
        // Each period has a price column of its own here, and PriceFixed is not filled.
        row("byPriceType", item.PriceType, StringToPriceType)("iPrice_Day", item.PriceDay);
        row("iPrice_Week", item.PriceWeek)("iPrice_Month", item.PriceMonth)("iPrice_Indefinite", item.PriceIndefinite);
    });
}

XmlIO::List<LimitedSaleItemInfo> XmlIO::ReadLimitItemTable(Xml xml) {
    return ReadList<LimitedSaleItemInfo>(xml, [](SheetRow& row, LimitedSaleItemInfo& item) {
        // Two identifiers meet in this record: limiteditem_uid goes to LimitedUID, while the
        // item_seq cell below goes to UID.
        row("limiteditem_uid", item.LimitedUID)("limiteditem_type", item.LimitedType);
        row("limiteditem_maxcount", item.LimitedCount)("item_type", item.TableType, StringToTableType);
        row("item_seq", item.UID);
    });
}

std::optional<XmlIO::Table<int, CouponTableInfo>> XmlIO::ReadCouponTable(Xml xml) {
    Table<int, CouponTableInfo> coupons;
    for (SheetRow row : Sheet(xml)) {
        auto coupon = std::make_shared<CouponTableInfo>();
        row("iItemSN", coupon->ID)("strItemName", coupon->ItemName, ChangeSpecial)("iDiscount", coupon->DiscountRate);
        coupon->Category = CouponCategory(row);
        std::string period = row.Text("iRetention");
        coupon->Day = StringToDay(period);
        // Only the text "0" may stand for no period or an unlimited one. Any other text that
        // converts to NONE or UNLIMITED rejects the sheet.
        if (period != "0" && (coupon->Day == DAY::NONE || coupon->Day == DAY::UNLIMITED)) {
            Log::Error("존재할수 없는 Retention 타입 : {}", period);
            // One bad row discards the coupons already read: the caller gets no table rather than
            // a partial one. This differs from an empty sheet, which gives an empty table.
            return std::nullopt;
        }
        row.Add(coupons, coupon->ID, coupon);
    }
    return coupons;
}

XmlIO::List<BoxItemInfo> XmlIO::ReadRandomBoxTable(Xml xml, int box) {
    // The prefix chooses between two sets of columns, such as man_itemtype and woman_itemtype, and
    // any gender but MALE gets the second. The result therefore depends on the player at the time
    // of the call. The lookup comes before the rows, so without a player even an empty sheet
    // throws.
    std::string whose = LocalPlayer().m_Gender == GENDER::MALE ? "man_" : "woman_";
    List<BoxItemInfo> contents;
    for (SheetRow row : Sheet(xml)) {
        // Rows of other boxes are skipped before their contents are read. A box without rows gives
        // an empty list, not an error.
        if (row.Get<int>("iItemSN") != box) continue;
        auto item = std::make_shared<BoxItemInfo>();
        row(whose + "itemtype", item->ItemType)(whose + "itemseq", item->ItemSeq);
        row(whose + "item_count", item->ItemCount);
        row(whose + "itemowner", item->Day, StringToPeriod);
        contents.push_back(item);
    }
    return contents;
}

XmlIO::List<ItemTableClass> XmlIO::ReadTestItemList(Xml xml) {
    return ReadList<ItemTableClass>(xml, [](SheetRow& row, ItemTableClass& item) {
        // Replaces the new record as a whole, since type and number are given to the constructor.
        item = ItemTableClass(StringToTableType(row.Text("Table_Type")), row.Get<int>("ItemNumber"));
    });
}

XmlIO::Table<FIGURE, RareInfo> XmlIO::ReadRareID(Xml xml) {
    Table<FIGURE, RareInfo> looks;
    for (SheetRow row : Sheet(xml)) {
        auto look = std::make_shared<RareInfo>();
        row("Title", look->Title)("r1", look->Rare1_ID)("r2", look->Rare2_ID);
        row.Add(looks, StringToFigure(row.Text("Figure")), look);
    }
    return looks;
}

// What must have been spent for each of the five grades, and the price in lucky coins.
std::vector<int> XmlIO::ReadRareGrade(Xml xml) {
    // Starts as six zeros, so a sheet with fewer rows leaves the remaining places at 0.
    std::vector<int> grades(6);
    size_t place = 0;
    for (SheetRow row : Sheet(xml)) {
        // Rows are told apart by position alone: the first five fill places 0 to 4 from Cash, the
        // sixth fills place 5 from Lucky_coin. The order of the sheet must not change.
        row(place < 5 ? "Cash" : "Lucky_coin", grades[place]);
        // Stops after the sixth row, so further rows are ignored and never index past the end.
        if (++place == grades.size()) break;
    }
    return grades;
}

XmlIO::List<MagicCloset_PerInfo> XmlIO::ReadRarePer(Xml xml) {
    return ReadList<MagicCloset_PerInfo>(xml, [](SheetRow& row, MagicCloset_PerInfo& grade) {
        row("level", grade.Level)("percent_val", grade.Percent);
    });
}

XmlIO::List<PetInfo> XmlIO::ReadPetItemTable(Xml xml) {
    // The position in this list is the index into both Clips and Frame of a pet, so "Walk" is
    // entry 2. Inserting or reordering names shifts the meaning of those indexes for whoever uses
    // the records. Being static, the array can be used in the row function without a capture.
    static constexpr const char* Clips[] = {"Stand1",         "Stand2",        "Walk",           "Evolution",
                                            "Feed",           "Bathe",         "Play",           "Emotion",
                                            "Pair_Emotion1",  "Pair_Emotion2", "Pester_Patting", "Pester_Playing",
                                            "Pester_Feeding", "Pester_Fail",   "Pester_Praise",  "Praise"};
    return ReadList<PetInfo>(xml, [](SheetRow& row, PetInfo& pet) {
        // These cells have the same names as their fields; the ones below differ in spelling and
        // are paired by hand.
        CELLS(row, pet, pet0_iItemSN, pet1_iItemSN, pet2_iItemSN, pet3_iItemSN, paperdraw_seq, reward_message1,
              reward_message2, reward1_man_itemtype, reward1_man_itemseq, reward1_woman_itemtype, reward1_woman_itemseq,
              reward2_man_itemtype, reward2_man_itemseq, reward2_woman_itemtype, reward2_woman_itemseq, pet_cardaddpos,
              pet_fovAdd, pet_pos, pet_speed, effect_pos_card, effect_pos_world, effect_levelup_timescale, MixAni);
        row("base_min_bonus_exp", pet.base_minBonusExp)("base_min_bonus_beat", pet.base_minBonusBeat);
        row("base_min_bonus_love", pet.base_minBonusLove)("base_min_bonus_fam", pet.base_minBonusFam);
        row("base_max_bonus_exp", pet.base_maxBonusExp)("base_max_bonus_beat", pet.base_maxBonusBeat);
        row("base_max_bonus_love", pet.base_maxBonusLove)("base_max_bonus_fam", pet.base_maxBonusFam);
        row("levelup_bonus_exp", pet.levelupBonusExp)("levelup_bonus_beat", pet.levelupBonusBeat);
        row("levelup_bonus_love", pet.levelupBonusLove)("levelup_bonus_fam", pet.levelupBonusFam);
        row("reinforce_bonus_exp", pet.reinforceBonusExp)("reinforce_bonus_beat", pet.reinforceBonusBeat);
        row("reinforce_bonus_love", pet.reinforceBonusLove)("reinforce_bonus_fam", pet.reinforceBonusFam);
        row("effect_evlutiontimescale", pet.effect_evlution_timescale);
        row.IfFilled("pet_soloemo1", pet.pet_soloemo1).IfFilled("pet_duetemo1", pet.pet_duetemo1);
        row.IfFilled("char_duetemo1", pet.char_duetemo1).IfFilled("pet_duetemo2", pet.pet_duetemo2);
        row.IfFilled("char_duetemo2", pet.char_duetemo2);
        // Both lists get their full size first, so a clip that is missing leaves a gap and does
        // not move the later ones.
        pet.Clips.resize(std::size(Clips));
        pet.Frame.resize(std::size(Clips));
        for (size_t i = 0; i < std::size(Clips); ++i) {
            row(Clips[i], pet.Clips[i]);
            // A pet without this clip needs no frame cell; its Frame entry keeps the default
            // value.
            if (pet.Clips[i].empty()) continue;
            // The frame column is the clip's name with a suffix, such as "Walk_Frame".
            std::string frames = fmt::format("{}_Frame", Clips[i]);
            DEBUG::Log(fmt::format("{}{}", pet.pet0_iItemSN, frames));
            row(frames, pet.Frame[i]);
        }
    });
}

XmlIO::List<PetLevel> XmlIO::ReadPetLevelTable(Xml xml) {
    return ReadList<PetLevel>(xml, [](SheetRow& row, PetLevel& level) {
        row("pet_level", level.Level);
        CELLS(row, level, pet_exp, man_itemtype, man_itemseq, man_itemowner, woman_itemtype, woman_itemseq,
              woman_itemowner);
    });
}

XmlIO::List<DyeingTable> XmlIO::ReadDyeingTable(Xml xml) {
    return ReadList<DyeingTable>(xml, [](SheetRow& row, DyeingTable& group) {
        row("SN", group.sn)("Item_Type", group.m_Type)("Item_Group", group.GroupId);
        // The columns count from 1 and the array from 0, so Item_Rare1 goes to RareID[0] and
        // Item_Rare5 to RareID[4].
        for (int i = 1; i <= 5; ++i) row(fmt::format("Item_Rare{}", i), group.RareID[i - 1]);
    });
}

XmlIO::List<CompositionTable> XmlIO::ReadCompositionTable(Xml xml) {
    return ReadList<CompositionTable>(xml, [](SheetRow& row, CompositionTable& recipe) {
        row("composition_seq", recipe.Composutuon_Seq)("delivery_type", recipe.Delivery_Type);
        row("is_drawing", recipe.isDrawing)("sender", recipe.Sender)("composition_type", recipe.composition_Type);
        row("subject", recipe.Subject)("message", recipe.message)("reward_item_type", recipe.rewardItemType);
        row("reward_item_seq", recipe.rewardItem_Seq)("reward_item_owner", recipe.rewardItem_owner, StringToPeriod);
        row("element_total", recipe.ElementTotal);
        // All ten materials are read and created whatever element_total says, so none of the ten
        // entries is null, but their columns are asked for in every row.
        for (int i = 1; i <= 10; ++i) {
            // The reference is to the slot in the recipe, so the cells read below go straight into
            // the stored record.
            auto& material = recipe.matrials[i - 1] = std::make_shared<Composition_MatrialData>();
            // Any number other than 0 marks a group.
            material->isGroup = row.Get<int>(fmt::format("is_group_sn_{}", i)) != 0;
            row(fmt::format("item_seq_{}", i), material->id);
            row(fmt::format("item_type_{}", i), material->itemType);
            row(fmt::format("item_count_{}", i), material->itemCount);
        }
    });
}
