namespace Fenwaith.Game;

/// <summary>Icons for the boosters that the player uses in a battle.</summary>
public sealed class BoosterIcons
{
    public required Node Node { get; init; }
    public required IReadOnlyList<Icon> Icons { get; init; }

    /// <summary>Shows the boosters of a vehicle, from left to right and without gaps.</summary>
    public void Show(int tankId)
    {
        Booster[] usedBoosters = [.. new VehicleBoosters(tankId, UserSettings.Instance).EquippedBoosters];
        for (var i = 0; i < Icons.Count; i++)
        {
            Icons[i].Node.Parent?.IsOn = i < usedBoosters.Length;
            if (i < usedBoosters.Length) Icons[i].Shape = usedBoosters[i].Icon;
        }
    }
}
