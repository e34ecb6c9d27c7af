using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Uses up a vehicle's boosters in a battle, and refills its slots afterwards, even if the game was killed.</summary>
internal sealed class UsedBoosters(UserSettings profile, Wallet wallet, BackEndManager? server)
{
    private readonly DaoManagerEncrypted _store = profile.Store;

    /// <summary>Uses up the boosters in all slots of a vehicle at the start of a battle.</summary>
    public void Consume(int tankId)
    {
        var boosters = new VehicleBoosters(tankId, profile);
        int[] record = [tankId, .. boosters.BoosterIds.Select(static id => (int)id)];
        _store.WriteString(ProfileKeys.UsedBoosters, StringUtils.JoinByComma(record));
        boosters.ConsumeAll();
    }

    /// <summary>Refills the slots after a battle. Called when the battle has ended, or at the next start if the game was killed.</summary>
    public void Refill()
    {
        var record = StringUtils.ToIntArrayByComma(_store.ReadString(ProfileKeys.UsedBoosters, ""), 1 + BoosterRecord.SlotCount);
        var tankId = record[0];
        if (tankId == 0) return; // no battle has used up any boosters
        _store.WriteString(ProfileKeys.UsedBoosters, "");
        var shop = new BoosterShop(new(tankId, profile), wallet, server);
        foreach (var slot in Enum.GetValues<SlotId>()) shop.Refill(slot, new((BoosterId)record[(int)slot], tankId));
    }
}
