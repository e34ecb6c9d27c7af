namespace Fenwaith.Game;

/// <summary>The name of the displayed item: a cannon with its tier, or a part with its upgrade stage.</summary>
public sealed class UpgradeTitle : Component
{
    public required Label UpgradeName { get; init; }
    public required TierView Tier { get; init; }

    /// <summary>Shows a short status next to the name.</summary>
    public required Node StatusBadge { get; init; }
    public required Label StatusLabel { get; init; }

    /// <param name="tier">The item's tier, or 0 if it has none.</param>
    /// <param name="status">The item's status, or an empty string if it has none.</param>
    public void Show(string name, int tier, string status)
    {
        UpgradeName.Text = name;
        Tier.Show(tier);
        Tier.Node.IsOn = tier > 0;
        StatusLabel.Text = status;
        StatusBadge.IsOn = status != "";
    }
}
