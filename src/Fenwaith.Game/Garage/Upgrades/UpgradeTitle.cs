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
        if (upgrade.IsCannon) ShowCannon(upgrade.Item);
        else Show(StageTitles[upgrade.Item.Kind].Format(upgrade.Stage), tier: 0, upgrade.IsComplete ? UiText.Complete : "");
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

/// <summary>Marks the levels that the player has reached, and the next one. A completed stage lights up.</summary>
public sealed class UpgradeLevels : Component
{
    public required Label Level { get; init; }
    public required IReadOnlyList<Node> ReachedLevelMarkers { get; init; }
    public required IReadOnlyList<Node> NextLevelMarkers { get; init; }
    public required IReadOnlyList<Animator> StageEffects { get; init; }

    /// <param name="level">The item's level, which is also the number of levels that the player has reached.</param>
    public void Show(int level)
    {
        Level.Text = level.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < ReachedLevelMarkers.Count; i++)
        {
            ReachedLevelMarkers[i].IsOn = i < level;
            NextLevelMarkers[i].IsOn = i == level;
        }
    }

    /// <param name="level">The last level of the completed stage.</param>
    public void PlayStageEffect(int level)
    {
        var stage = level / UpgradableItem.LevelsPerStage;
        StageEffects[stage - 1].Play();
    }
}

/// <summary>The buttons for mounting and removing a cannon. They are hidden for other parts.</summary>
public sealed class CannonButtons : Component
{
    public required Node EquipButton { get; init; }
    public required Node UnequipButton { get; init; }

    public void Show(UpgradableItem item)
    {
        var isCannon = item.Kind == TankUpgradeEnum.Weapon;
        var isEquipped = isCannon && CannonMount.OfSelectedVehicle.Holds(item.Id);
        var isOwned = item.IsStageUnlocked(1); // a cannon includes all stages
        Node.IsOn = isCannon;
        EquipButton.IsOn = !isEquipped && isOwned;
        UnequipButton.IsOn = isEquipped;
    }
}
