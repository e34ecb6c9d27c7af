using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// What the room remembers of the battle: some numbers of each vehicle, and the result. Who decides something writes it, as far as
/// <see cref="RoomKeys"/> lets him; everybody follows the notice of the change,
/// and who comes back after a lost connection gets all of it again.
/// </summary>
public sealed partial class RoomPropsManager : Component, IKnown
{
    private static readonly Dictionary<(int, string), string> _keys = [];

    /// <summary>None outside battles.</summary>
    public static RoomPropsManager? Instance => Known<RoomPropsManager>.One;

    /// <summary>Follows a change in the room, the own ones too.</summary>
    public void NetworkCustomRoomPropertiesChanged(IReadOnlyDictionary<string, Value> changed)
    {
        BreakableList.Instance?.Follow(changed);
        Known<MineList>.One?.Follow(changed);
        CtfManager.Instance?.Follow(changed);
        if (GameManager.Instance is not { } battle) return;
        if (changed.TryGetValue(RoomKeys.Result, out var result)) SetGameResult((RoomGameResultEnum)result.Int);
        foreach (var vehicle in battle.GetAllTankControllers())
        {
            if (!vehicle.IsLocal)
            {
                if (Harm(RoomKeys.Magma) is > 0 and var magma) battle.HitTankByMagma(vehicle, magma);
                if (Harm(RoomKeys.Mine) is > 0 and var mine) battle.HitTankByMine(vehicle, mine);
                if (Harm(RoomKeys.Fire) is > 0 and var fire) battle.TankBurning(vehicle, fire);
            }
            if (changed.TryGetValue(Key(vehicle.PlayerId, RoomKeys.Burns), out var burns))
            {
                if (burns.Text == RoomKeys.Yes) vehicle.StartBurnVehicle();
                else if (burns.Text == RoomKeys.No) vehicle.StopBurnVehicle();
            }
            // A hit was told while this machine was away, or a fire was counted in other steps: then it goes on smoking.
            var left = Harm(RoomKeys.HitPoints);
            if (left > 0 && left < vehicle.CurrentHP) vehicle.SetCurretHPFromDamageCollider(vehicle.CurrentHP - left);
            if (!vehicle.IsDestroyed && Harm(RoomKeys.IsDestroyed) == 1) battle.DestroyTank(vehicle.Node, vehicle, shooterTank: null);

            int Harm(string suffix) => changed.TryGetValue(Key(vehicle.PlayerId, suffix), out var value) ? value.Int : 0;
        }
    }

    /// <summary>Made once for each player and kind: every hit asks for some.</summary>
    private static string Key(int playerId, string suffix)
    {
        if (_keys.TryGetValue((playerId, suffix), out var key)) return key;
        return _keys[(playerId, suffix)] = RoomKeys.Of(playerId, suffix);
    }
}
