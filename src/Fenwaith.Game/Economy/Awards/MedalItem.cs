namespace Fenwaith.Game;

/// <summary>How often the player has won one kind of medal.</summary>
public sealed class MedalItem
{
    public required MedalType TypeOfMedal { get; init; }

    /// <summary>For medals that are calculated from a total, such as battles: how many of them make one medal.</summary>
    public int MaxStepCount { get; init; } = 1;
    public required Label MedalCount { get; init; }

    /// <summary>Called with true if the player has any, to highlight the medal.</summary>
    public required Action<bool> Highlight { get; init; }

    public void Setup()
    {
        var count = CheckMedalCount();
        MedalCount.Text = NumberFormatter.Grouped(count);
        Highlight(count > 0);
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
            _ => throw new ArgumentOutOfRangeException(nameof(TypeOfMedal), TypeOfMedal, "Unknown medal: add a case for it here."),
        };
    }
}
