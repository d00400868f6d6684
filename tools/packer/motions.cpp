/*
 * Adds the clip that a MotionBook, built from the order's "motions" fact, has under the order's
 * name.
 */
#include "figures/motion_book.h"
#include "packer/asset_order.h"

void Makers::Motion(const AssetOrder& order, BundleWriter& bundle) {
    bundle.Add("clip", order.name, MotionBook(order.Fact("motions")).Get(order.name).Clip());
}
