namespace Fenwaith.Game;

/// <summary>Kinds of medals. The first five are awarded for total battles, victories and so on, the others for a single battle.</summary>
public enum MedalType { Battles, Wins, Kills, TankCount, Damage, Executioner, AceGunner, TankKiller, Defender }

/// <summary>Shows how many medals of one type the player has won.</summary>
public sealed class MedalItem
{
    public required MedalType TypeOfMedal { get; init; }

    /// <summary>Number of battles, victories and so on that earn one medal, if the medal is based on such a total.</summary>
    public int MaxStepCount { get; init; } = 1;
    public required Label MedalCount { get; init; }

    /// <summary>Switches the highlight of the medal, which is on if the player has won at least one.</summary>
    public required Action<bool> SetHighlighted { get; init; }

    public void Setup(UserSettings profile)
    {
        var count = GetMedalCount(profile);
        MedalCount.Text = NumberFormatter.FormatGrouped(count);
        SetHighlighted(count > 0);
    }

    private int GetMedalCount(UserSettings profile)
    {
        return TypeOfMedal switch
        {
            MedalType.Executioner => profile.MedalExecutioner,
            MedalType.AceGunner => profile.MedalAceGunner,
            MedalType.TankKiller => profile.MedalTankKiller,
            MedalType.Defender => profile.MedalDefender,
            MedalType.Battles => profile.LifetimeTotals.CountBattles() / MaxStepCount,
            MedalType.Wins => profile.LifetimeTotals.CountWins() / MaxStepCount,
            MedalType.Kills => profile.LifetimeTotals.CountKills() / MaxStepCount,
            MedalType.TankCount => profile.OwnedVehicles.Count / MaxStepCount,
            MedalType.Damage => profile.LifetimeTotals.SumDamage() / MaxStepCount,
            _ => throw new ArgumentOutOfRangeException(nameof(TypeOfMedal), TypeOfMedal, "Unknown medal: add a case for it here."),
        };
    }
}
