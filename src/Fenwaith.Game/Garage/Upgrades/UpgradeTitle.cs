namespace Fenwaith.Game;

/// <summary>The name of what is upgraded: a cannon with its tier, or a part with its stage.</summary>
public sealed class UpgradeTitle : Component
{
    public required Label UpgradeName { get; init; }
    public required TierView Tier { get; init; }

    /// <summary>A short state beside the name.</summary>
    public required Node Chip { get; init; }
    public required Label ChipLabel { get; init; }

    /// <param name="tier">0 for what has none.</param>
    /// <param name="state">Empty when there is nothing to say.</param>
    public void Show(string name, int tier, string state)
    {
        UpgradeName.Text = name;
        Tier.Show(tier);
        Tier.Node.IsOn = tier > 0;
        ChipLabel.Text = state;
        Chip.IsOn = state != "";
    }
}
