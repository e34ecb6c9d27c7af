namespace Fenwaith.Game;

/// <summary>The name of the displayed item: a cannon with its tier, or a part with its upgrade stage.</summary>
public sealed class UpgradeTitle : Component
{
    public required Label UpgradeName { get; init; }
    public required TierView Tier { get; init; }
    public required Node StatusBadge { get; init; }
    public required Label StatusLabel { get; init; }

    /// <summary>The headline for each kind of part, with a placeholder for the stage.</summary>
    public required IReadOnlyDictionary<TankUpgradeEnum, Phrase> StageTitles { get; init; }

    public void Show(ViewedUpgrade upgrade)
    {
        if (upgrade.Item.IsCannon) ShowCannon(upgrade.Item);
        else Show(StageTitles[upgrade.Item.Kind].Format(upgrade.Stage), tier: 0, status: upgrade.IsComplete ? UiText.Complete : "");
    }

    private void ShowCannon(UpgradableItem item)
    {
        var cannon = Weapons.Get(item.Id);
        Show(cannon.Name, cannon.Tier, GetCannonStatus(item));
    }

    private static string GetCannonStatus(UpgradableItem item)
    {
        if (item.IsMaxLevel) return UiText.Complete;
        return CannonMount.OfSelectedVehicle.Holds(item.Id) ? UiText.WeaponInUse : "";
    }

    /// <param name="tier">The item's tier, or 0 if it has none.</param>
    /// <param name="status">The item's status, or an empty string if it has none.</param>
    private void Show(string name, int tier, string status)
    {
        UpgradeName.Text = name;
        Tier.Show(tier);
        Tier.Node.IsOn = tier > 0;
        StatusLabel.Text = status;
        StatusBadge.IsOn = status != "";
    }
}
