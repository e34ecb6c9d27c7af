namespace Fenwaith.Game;

// A battle uses up the boosters of the own vehicle, and buys those again that the player wants always.
public sealed partial class GameManager
{
    private readonly Dictionary<SlotId, BoosteruUI> _usedBoosters = [];

    private void UseBoosters()
    {
        if (GetMyTankController() is not { } own) return;
        var boosters = new BoosterManagerUUI(own.TankId);
        foreach (var slot in Enum.GetValues<SlotId>())
            if (boosters.GetSlotBooster(slot) is { } booster) _usedBoosters[slot] = booster;
        boosters.ConsumeAll();
    }

    /// <summary>The own vehicle may be gone by then: it goes with the connection.</summary>
    private void RefillBoosters()
    {
        foreach (var (slot, booster) in _usedBoosters) new BoosterManagerUUI(booster.TankId).AutoRefillSlot(slot, booster);
    }
}
