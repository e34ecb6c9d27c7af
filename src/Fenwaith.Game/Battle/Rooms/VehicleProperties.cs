namespace Fenwaith.Game;

/// <summary>One vehicle's properties in the client's room. The server calculates the hit points, so everyone has the same.</summary>
/// <param name="playerId">The participant's number on the starting list.</param>
internal readonly struct VehicleProperties(RoomClient client, int playerId)
{
    private static readonly Dictionary<(int PlayerId, string KeySuffix), string> _keys = [];

    /// <summary>Whether the server has added the vehicle to the room, even if it hasn't arrived on this client yet.</summary>
    public bool Exists => Read(RoomKeys.IsDestroyedKey).Kind != ValueKind.None;

    /// <summary>Whether a vehicle that is missing on this client is alive in the room, or its player is still loading the map.</summary>
    public bool IsExpected
    {
        get
        {
            if (Exists) return !IsDestroyed;
            return client.Room is { } room && new SpawnDuties(room).IsSpawnerPresent(playerId);
        }
    }

    public bool IsDestroyed => Read(RoomKeys.IsDestroyedKey).Int == 1;

    /// <summary>Id of the player who destroyed the vehicle: 0 for nobody, null until the room has recorded it.</summary>
    public int? DestroyerId => IsDestroyed ? Read(RoomKeys.Destroyer).Int : null;

    /// <summary>The vehicle's hit points, or 0 if it is destroyed. Null if the room doesn't know the vehicle yet.</summary>
    public int? HitPoints
    {
        get
        {
            if (IsDestroyed) return 0;
            return Read(RoomKeys.HitPoints) is { Kind: ValueKind.Int, Int: var hitPoints } ? hitPoints : null;
        }
    }

    /// <summary>Whether the vehicle is on fire. The fire may have started before the vehicle arrived on this client.</summary>
    public bool IsBurning => Read(RoomKeys.IsBurningKey).Text == RoomKeys.Yes;
    public int DamageDone => Read(RoomKeys.Damage).Int;

    /// <summary>How much of the enemy base the vehicle has captured, in per cent.</summary>
    public int CapturedPercent => Read(RoomKeys.CapturePoints).Int;

    /// <summary>Where the wreck has come to rest. Null while it is still moving.</summary>
    public WreckPose? RestingPose => WreckPose.Parse(Read(RoomKeys.WreckPosition).Text);

    /// <summary>The key of a vehicle's property. Cached, because every hit needs several.</summary>
    public static string GetKey(int playerId, string keySuffix)
    {
        if (_keys.TryGetValue((playerId, keySuffix), out var key)) return key;
        return _keys[(playerId, keySuffix)] = RoomKeys.GetVehicleKey(playerId, keySuffix);
    }

    /// <summary>Writes the initial properties of a vehicle that this client has spawned. The game no longer uses all of them.</summary>
    public void Initialize(bool isPremium)
    {
        if (client.Room == null)
        {
            Log.Error("SetRoomCustomPropertiesForMyTank - not joined in room");
            return;
        }
        client.Write(new()
        {
            [GetKey(RoomKeys.HasWonByFlagKey)] = 0,
            [GetKey(RoomKeys.HasReturnedFlagKey)] = 0,
            [GetKey(RoomKeys.IsPremiumKey)] = isPremium ? RoomKeys.Yes : RoomKeys.No,
            [GetKey(RoomKeys.Shots)] = 0,
            [GetKey(RoomKeys.Hits)] = 0,
            [GetKey(RoomKeys.Kills)] = 0,
            [GetKey(RoomKeys.Spotted)] = 0,
            [GetKey(RoomKeys.FireDamage)] = 0,
            [GetKey(RoomKeys.IsBurningKey)] = RoomKeys.No,
            [GetKey(RoomKeys.DefencePoints)] = 0,
            [GetKey(RoomKeys.CapturePoints)] = 0,
            [GetKey(RoomKeys.OwnBase)] = 1,
            [GetKey(RoomKeys.EnemyBase)] = 1,
        });
    }

    /// <summary>Reports damage from magma, mines or fire, which the vehicle's driver has just applied, to the server.</summary>
    public void ReportHazardDamage(DamageKind kind, int damage)
    {
        if (client.Room == null)
        {
            Log.Info("SetRoomCustomPropertiesLocalTankHitTank - not joined in room");
            return;
        }
        var keySuffix = kind switch
        {
            DamageKind.Magma => RoomKeys.MagmaDamage,
            DamageKind.Mine => RoomKeys.MineDamage,
            _ => RoomKeys.FireDamage,
        };
        Write(keySuffix, damage);
    }

    public void StopBurning() => Write(RoomKeys.IsBurningKey, RoomKeys.No);
    public void SaveCapturedPercent(int percent) => Write(RoomKeys.CapturePoints, percent);

    /// <summary>Reports where the wreck has come to rest. The server only accepts the first report.</summary>
    /// <returns>False until the room has recorded that the vehicle is destroyed.</returns>
    public bool ReportWreckPose(Node wreck)
    {
        if (!IsDestroyed) return false;
        var key = GetKey(RoomKeys.WreckPosition);
        Dictionary<string, Value> changes = new() { [key] = WreckPose.Format(wreck) };
        Dictionary<string, Value> expectedValues = new() { [key] = "" }; // nothing has been reported yet
        client.Write(changes, expectedValues);
        return true;
    }

    private string GetKey(string keySuffix) => GetKey(playerId, keySuffix);
    private Value Read(string keySuffix) => client.Room?[GetKey(keySuffix)] ?? default;

    private void Write(string keySuffix, Value value)
    {
        if (client.Room != null) client.Write(GetKey(keySuffix), value);
    }
}
