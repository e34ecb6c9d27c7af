using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The state of the battle in the room's properties: a few values for each vehicle, and the result. The client responsible for a value
/// writes it, within the limits set by <see cref="RoomKeys"/>. All clients react to changes, and a client that reconnects receives the
/// whole state again.
/// </summary>
public sealed partial class RoomPropsManager : Component, IRegistered
{
    private static readonly Dictionary<(int, string), string> _propertyKeys = [];

    /// <summary>The properties of the current battle's room. Null outside battles.</summary>
    public static RoomPropsManager? Instance => Registry<RoomPropsManager>.NewestComponent;

    /// <summary>Applies changes to the room's properties, including those that this client has written.</summary>
    public void NetworkCustomRoomPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        BreakableList.Instance?.ApplyRoomChanges(changes);
        Registry<MineList>.NewestComponent?.ApplyRoomChanges(changes);
        CtfManager.Instance?.ApplyRoomChanges(changes);
        if (GameManager.Instance is not { } battle) return;
        if (changes.TryGetValue(RoomKeys.Result, out var result)) SetGameResult((RoomGameResultEnum)result.Int);
        foreach (var vehicle in battle.Vehicles.All) ApplyVehicleChanges(vehicle, changes, battle);
    }

    private static void ApplyVehicleChanges(VehicleController vehicle, IReadOnlyDictionary<string, Value> changes, GameManager battle)
    {
        if (!vehicle.IsLocal)
        {
            ApplyDamage(RoomKeys.MagmaDamage, DamageKind.Magma);
            ApplyDamage(RoomKeys.MineDamage, DamageKind.Mine);
            ApplyDamage(RoomKeys.FireDamage, DamageKind.Fire);
        }
        var fireState = GetValue(RoomKeys.IsBurningKey).Text;
        if (fireState == RoomKeys.Yes) vehicle.EngineFire.Start();
        else if (fireState == RoomKeys.No) vehicle.EngineFire.Stop();
        // This client may have missed a hit while it was disconnected. The missing damage is applied like that of a fire, so that the
        // vehicle also smokes.
        var hitPoints = GetValue(RoomKeys.HitPoints).Int;
        if (hitPoints > 0 && hitPoints < vehicle.CurrentHP) vehicle.Health.TakeHazardDamage(vehicle.CurrentHP - hitPoints);
        if (!vehicle.IsDestroyed && GetValue(RoomKeys.IsDestroyedKey).Int == 1) vehicle.Explode();

        void ApplyDamage(string keySuffix, DamageKind kind)
        {
            if (GetValue(keySuffix).Int is > 0 and var damage) battle.Damage.HitByHazard(vehicle, damage, kind);
        }

        Value GetValue(string keySuffix) => changes.GetValueOrDefault(Key(vehicle.PlayerId, keySuffix));
    }

    /// <summary>The key of a vehicle's property. Cached, because every hit needs several.</summary>
    private static string Key(int playerId, string keySuffix)
    {
        if (_propertyKeys.TryGetValue((playerId, keySuffix), out var key)) return key;
        return _propertyKeys[(playerId, keySuffix)] = RoomKeys.GetVehicleKey(playerId, keySuffix);
    }
}
