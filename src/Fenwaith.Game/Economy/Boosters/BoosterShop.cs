namespace Fenwaith.Game;

/// <summary>Sells boosters for a vehicle. Each one is locked until the vehicle's rating (VR) is high enough, including its weapons.</summary>
public sealed class BoosterShop(VehicleBoosters boosters, Wallet wallet, BackEndManager? server)
{
    private readonly TankVR _vehicleRating = new(boosters.TankId);
    private readonly WeaponVR _cannonRating = new(new TankUpgrades(boosters.TankId).MountedWeapons.CannonId);
    private readonly WeaponVR _launcherRating = new(Tanks.Get(boosters.TankId).DefaultLauncherId);

    /// <summary>Whether the rating is too low for a booster. Both are rounded to one decimal, to remove floating-point errors.</summary>
    public bool IsLocked(Booster booster)
    {
        var rating = _vehicleRating.CurrentVR + _cannonRating.CurrentVR + _launcherRating.CurrentVR;
        return MathUtils.Round1(rating) < MathUtils.Round1(GetRequiredRating(booster));
    }

    public float GetRequiredRating(Booster booster) =>
        _vehicleRating.GetBoosterLockVR(booster) + _cannonRating.GetBoosterLockVR(booster) + _launcherRating.GetBoosterLockVR(booster);

    /// <summary>Buys a booster for a slot, if the player doesn't own it yet and has enough coins and a high enough rating.</summary>
    public bool TryBuyAndEquip(SlotId slot, Booster booster)
    {
        if (boosters.IsPurchased(booster.Id) || IsLocked(booster) || !TryBuy(booster)) return false;
        boosters[slot] = booster;
        return true;
    }

    /// <summary>Buys a slot's booster again if the slot is refilled automatically and the player has enough coins.</summary>
    /// <param name="booster">The booster that was in the slot before the battle.</param>
    public void Refill(SlotId slot, Booster booster)
    {
        if (!booster.IsEmpty && boosters.IsAutoRefill(slot) && TryBuy(booster)) boosters[slot] = booster;
    }

    public bool TryBuy(Booster booster)
    {
        if (!wallet.TryPayCoins(booster.Price)) return false;
        boosters.AddOwned(booster.Id);
        server?.Profiles.BackupLater();
        server?.Purchases.ReportBooster(booster.Id, boosters.TankId);
        return true;
    }
}

/// <summary>Uses up a vehicle's boosters in a battle, and refills its slots afterwards, even if the game was killed.</summary>
internal sealed class UsedBoosters(UserSettings profile, Wallet wallet, BackEndManager? server)
{
    public void Consume(int tankId)
    {
        var boosters = new VehicleBoosters(tankId, profile);
        int[] record = [tankId, .. boosters.IdsBySlot.Select(static id => (int)id)];
        profile.Store.WriteString(ProfileKeys.UsedBoosters, StringUtils.JoinByComma(record));
        boosters.ConsumeAll();
    }

    /// <summary>Refills the slots after a battle. Called when the battle has ended, or at the next start if the game was killed.</summary>
    public void Refill()
    {
        var record = StringUtils.ToIntArrayByComma(profile.Store.ReadString(ProfileKeys.UsedBoosters, ""), 1 + BoosterRecord.SlotCount);
        var (tankId, boosterIds) = (record[0], record[1..]);
        if (tankId == 0) return; // no battle has used up any boosters
        profile.Store.WriteString(ProfileKeys.UsedBoosters, "");
        var shop = new BoosterShop(new(tankId, profile), wallet, server);
        foreach (var (slot, boosterId) in Enum.GetValues<SlotId>().Zip(boosterIds))
            shop.Refill(slot, new((BoosterId)boosterId, tankId));
    }
}
