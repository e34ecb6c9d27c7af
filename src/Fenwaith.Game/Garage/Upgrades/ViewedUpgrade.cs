namespace Fenwaith.Game;

/// <summary>What the player has to do next to upgrade an item.</summary>
public enum UpgradeStep { BuyOrMountCannon, CompletePreviousStage, Nothing, UnlockStage, StartUpgrade, FinishUpgrade }

/// <summary>An item and one of its upgrade stages, as the player views them on the upgrade page.</summary>
public sealed record ViewedUpgrade(UpgradableItem Item, int Stage)
{
    public bool IsUnlocked => Item.IsStageUnlocked(Stage);
    public bool IsComplete => Item.IsMaxLevel || Stage < Item.Stage;

    /// <summary>Whether the next level belongs to this stage, and the player can upgrade to it.</summary>
    public bool ContainsNextLevel => !Item.IsMaxLevel && IsUnlocked && Stage == Item.Stage;

    public int LastLevel => Stage * UpgradableItem.LevelsPerStage;

    /// <summary>
    /// The level that the page offers. Usually this is the next one. For a locked stage, it's the last level of the stage, and for a
    /// completed stage, it's the current level. For a cannon that the player doesn't own, it's the level at which the cannon is sold.
    /// </summary>
    public int OfferedLevel
    {
        get
        {
            if (Item.IsCannon && !IsUnlocked)
                return UserSettings.Instance.OwnedWeapons.ComesFullyUpgraded(Item.Id) ? UpgradePrices.MaxLevel : Item.Level;
            return Stage == Item.Stage && IsUnlocked
                ? Math.Min(Item.Level + 1, UpgradePrices.MaxLevel)
                : Math.Max(Item.Level, LastLevel);
        }
    }

    public UpgradeStep NextStep
    {
        get
        {
            if (Item.IsCannon && !IsUnlocked) return UpgradeStep.BuyOrMountCannon;
            if (Stage > Item.Stage) return UpgradeStep.CompletePreviousStage;
            if (IsComplete) return UpgradeStep.Nothing; // elite items are complete, even if their stages count as locked
            if (!IsUnlocked) return UpgradeStep.UnlockStage;
            return Item.IsUpgrading ? UpgradeStep.FinishUpgrade : UpgradeStep.StartUpgrade;
        }
    }
}
