namespace Fenwaith.Game;

/// <summary>The name of the item in view: a cannon with its tier, or a part with its stage.</summary>
public sealed class UpgradeTitle : Component
{
    public required Label UpgradeName { get; init; }
    public required TierView Tier { get; init; }

    /// <summary>Shows a short status beside the name.</summary>
    public required Node StatusBadge { get; init; }
    public required Label StatusLabel { get; init; }

    /// <param name="tier">0 for an item without a tier.</param>
    /// <param name="state">The status, or empty if there is none.</param>
    public void Show(string name, int tier, string state)
    {
        UpgradeName.Text = name;
        Tier.Show(tier);
        Tier.Node.IsOn = tier > 0;
        StatusLabel.Text = state;
        StatusBadge.IsOn = state != "";
    }
}
