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

    /// <summary>The player's number within the team, beginning with 1.</summary>
    public int PlayerOrderInTeam { get; set; }
    public TankSettings CurrentTankSettings { get; set; } = new();
    public WeaponSettings CurrentWeaponSettings { get; set; } = new();
    public WeaponSettings CurrentRocketSettings { get; set; } = new();

    public byte[] Serialize()
    {
        if (string.IsNullOrEmpty(NickName))
        {
            FWDebug.LogError("NickName must be set");
            NickName = "";
        }
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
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
        return bytes.ToArray();
    }

    /// <summary>
    /// Applies the player's data from the starting list, which is the same on all clients. Limits the armour to the maximum of the
    /// vehicle's model.
    /// </summary>
    internal void ApplyPlayer(GCPlayer player)
    {
        PlayerId = player.ID;
        NickName = player.NickName;
        TankId = player.TankId;
        WeaponId = player.WeaponId;
        IsTeamA = player.IsTeamA;
        IsPlatinum = player.IsPlatinum;
        PlayerOrderInTeam = player.OrderInTeam;
        var own = CurrentTankSettings;
        var best = TankManager.Instance.GetTank(TankId).MaxSettings;
        own.shieldHitAbsorption = Math.Min(own.shieldHitAbsorption, best.shieldHitAbsorption);
        own.shieldRicochet = Math.Min(own.shieldRicochet, best.shieldRicochet);
    }

    /// <summary>Reads the data of a vehicle. Settings that can't be used are replaced by the stock settings of its model.</summary>
    /// <exception cref="EndOfStreamException">The data is truncated.</exception>
    public static TankNetDto Deserialize(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        var read = new TankNetDto
        {
            NickName = reader.ReadString(),
            PlayerId = reader.ReadInt32(),
            TankId = reader.ReadInt32(),
            WeaponId = reader.ReadInt32(),
            IsTeamA = reader.ReadByte() != 0,
            IsPlatinum = reader.ReadByte() != 0,
            PlayerOrderInTeam = reader.ReadInt32(),
        };
        var tank = TankManager.Instance.GetTank(read.TankId);
        read.CurrentTankSettings = TankSettings.Deserialize(reader.ReadString()) ?? tank.StartSettings.ShallowCopy();
        read.CurrentWeaponSettings = ReadWeapon(read.WeaponId);
        read.CurrentRocketSettings = ReadWeapon(tank.DefaultSecondaryWeapon);
        return read;

        WeaponSettings ReadWeapon(int weapon) => WeaponSettings.Deserialize(reader.ReadString())
            ?? WeaponManager.Instance.GetWeapon(weapon).StartSettings.ShallowCopy();
    }
}
