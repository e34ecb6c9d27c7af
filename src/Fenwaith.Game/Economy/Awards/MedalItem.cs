namespace Fenwaith.Game;

/// <summary>How often the player has won one kind of medal.</summary>
public sealed class MedalItem
{
    public required MedalType TypeOfMedal { get; init; }

    /// <summary>So many bring another one, where they are counted.</summary>
    public int MaxStepCount { get; init; } = 1;
    public required Label MedalCount { get; init; }

    /// <summary>Gets whether there is any.</summary>
    public required Action<bool> Light { get; init; }

    public void Setup()
    {
        var count = CheckMedalCount();
        MedalCount.Text = NumberFormatter.Grouped(count);
        Light(count > 0);
    }

    private int CheckMedalCount()
    {
        var (profile, vehicles) = (UserSettings.Instance, TankManager.Instance);
        return TypeOfMedal switch
        {
            MedalType.Executioner => profile.MedalExecutioner,
            MedalType.AceGunner => profile.MedalAceGunner,
            MedalType.TankKiller => profile.MedalTankKiller,
            MedalType.Defender => profile.MedalDefender,
            MedalType.Battles => vehicles.GetAllBattles() / MaxStepCount,
            MedalType.Wins => vehicles.GetAllWinBattles() / MaxStepCount,
            MedalType.Kills => vehicles.GetAllKillsTank() / MaxStepCount,
            MedalType.TankCount => vehicles.PurchasedTanks / MaxStepCount,
            MedalType.Damage => vehicles.GetAllDamage() / MaxStepCount,
            _ => throw new ArgumentOutOfRangeException(nameof(TypeOfMedal), TypeOfMedal, "Say here how many of this medal the player has."),
        };
    }
}
