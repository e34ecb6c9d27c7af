using System.IO;

namespace Fenwaith.Game;

/// <summary>The data that a client sends to the others when it spawns a vehicle.</summary>
public sealed class TankNetDto
{
    /// <summary>The player's nickname, including the clan tag.</summary>
    public string NickName { get; set; } = "";

    /// <summary>The player's number on the starting list, beginning with 1.</summary>
    public int PlayerId { get; set; }
    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public bool IsTeamA { get; set; }
    public bool IsPlatinum { get; set; }
    public int PlayerOrderInTeam { get; set; }
    public TankSettings CurrentTankSettings { get; set; } = new();
    public WeaponSettings CurrentWeaponSettings { get; set; } = new();
    public WeaponSettings CurrentRocketSettings { get; set; } = new();
    internal VehicleLoadout Loadout =>
        new(TankId, WeaponId, CurrentTankSettings, CurrentWeaponSettings, CurrentRocketSettings);

    internal void SetPlayer(GCPlayer player)
    {
        PlayerId = player.ID;
        NickName = player.NickName;
        TankId = player.TankId;
        WeaponId = player.WeaponId;
        IsTeamA = player.IsTeamA;
        IsPlatinum = player.IsPlatinum;
        PlayerOrderInTeam = player.OrderInTeam;
    }

    public byte[] Serialize()
    {
        if (NickName == "") Log.Error("NickName must be set");
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(NickName);
        writer.Write(PlayerId);
        writer.Write(TankId);
        writer.Write(WeaponId);
        writer.Write(IsTeamA);
        writer.Write(IsPlatinum);
        writer.Write(PlayerOrderInTeam);
        writer.Write(CurrentTankSettings.Serialize());
        writer.Write(CurrentWeaponSettings.Serialize());
        writer.Write(CurrentRocketSettings.Serialize());
        writer.Flush();
        return stream.ToArray();
    }

    /// <summary>Reads the data of a vehicle. Settings that can't be used are replaced by the stock settings of its model.</summary>
    /// <exception cref="EndOfStreamException">The data is truncated.</exception>
    public static TankNetDto Deserialize(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        var dto = new TankNetDto
        {
            NickName = reader.ReadString(),
            PlayerId = reader.ReadInt32(),
            TankId = reader.ReadInt32(),
            WeaponId = reader.ReadInt32(),
            IsTeamA = reader.ReadBoolean(),
            IsPlatinum = reader.ReadBoolean(),
            PlayerOrderInTeam = reader.ReadInt32(),
        };
        var vehicle = Tanks.Get(dto.TankId);
        var (vehicleText, cannonText, launcherText) = (reader.ReadString(), reader.ReadString(), reader.ReadString());
        dto.CurrentTankSettings = TankSettings.Deserialize(vehicleText) ?? vehicle.StartSettings.ShallowCopy();
        dto.CurrentWeaponSettings = ParseWeapon(cannonText, dto.WeaponId);
        dto.CurrentRocketSettings = ParseWeapon(launcherText, vehicle.DefaultLauncherId);
        return dto;
    }

    private static WeaponSettings ParseWeapon(string text, int stockWeaponId) =>
        WeaponSettings.Deserialize(text) ?? Weapons.Get(stockWeaponId).StartSettings.ShallowCopy();
}
