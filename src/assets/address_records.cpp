/*
 * Names the fields of each address record for storing, along with the base that it extends.
 */
#include "assets/address_records.h"

#include "data/tables/nrbf.h"

STORED(ABInfo, void, AssetName, Version, Path, CRC, KeyNote, isDecrypted)
STORED(ABInfo_Notice, ABInfo, Adress, index)
STORED(ABInfo_Face, ABInfo, FaceName, IsPreLoad, PremiumFace)
STORED(CustomABInfo, ABInfo, IsRuntimeAssetBundle)
STORED(BundleInfo, void, path, name, version, crc)
