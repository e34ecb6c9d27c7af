using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The state of the battle in the room's properties: a few values for each vehicle, and the result. The client responsible for a value
/// writes it, within the limits set by <see cref="RoomKeys"/>. All clients react to changes, and a client that reconnects receives the
/// whole state again.
/// </summary>
public sealed partial class RoomPropsManager : Component, IRegistered
{
    private static readonly Dictionary<(int, string), string> _keys = [];

    /// <summary>The properties of the current battle's room. Null outside battles.</summary>
    public static RoomPropsManager? Instance => Registry<RoomPropsManager>.Newest;

    /// <summary>Applies changes to the room's properties, including those that this client has written.</summary>
    public void NetworkCustomRoomPropertiesChanged(IReadOnlyDictionary<string, Value> changed)
    {
        BreakableList.Instance?.ApplyRoomChanges(changed);
        Registry<MineList>.Newest?.ApplyRoomChanges(changed);
        CtfManager.Instance?.ApplyRoomChanges(changed);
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
            // If the room has fewer hit points than this client, the client missed a hit while disconnected, or calculated the damage of a
            // fire
            // differently. The correction is applied like fire damage, so the vehicle also smokes.
            var left = Harm(RoomKeys.HitPoints);
            if (left > 0 && left < vehicle.CurrentHP) vehicle.SetCurretHPFromDamageCollider(vehicle.CurrentHP - left);
            if (!vehicle.IsDestroyed && Harm(RoomKeys.IsDestroyed) == 1) battle.DestroyTank(vehicle.Node, vehicle, shooterTank: null);

            int Harm(string suffix) => changed.TryGetValue(Key(vehicle.PlayerId, suffix), out var value) ? value.Int : 0;
        }
    }

    /// <summary>The key of a vehicle's property. Cached, because every hit needs several.</summary>
    private static string Key(int playerId, string suffix)
    {
        if (_keys.TryGetValue((playerId, suffix), out var key)) return key;
        return _keys[(playerId, suffix)] = RoomKeys.ForVehicle(playerId, suffix);
    }
}
