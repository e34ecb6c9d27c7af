namespace Fenwaith.Game;

/// <summary>The elements that both showroom pages have in common.</summary>
public sealed class ShowroomView : Component
{
    /// <summary>Hides the page for a screenshot.</summary>
    public required Fade Page { get; init; }
    public required Label ItemName { get; init; }
    public required TierView Tier { get; init; }
    public required Node purchasedCongarts { get; init; }

    /// <summary>Shown if the player can buy the vehicle.</summary>
    public required Node vehicleAviableLabel { get; init; }
    public required Offer Offer { get; init; }

    /// <summary>Reload progress of the cannon.</summary>
    public required RoundBox TestFireProgress { get; init; }

    /// <summary>Shows the file name of a saved screenshot.</summary>
    public required Node ScreenSavedObject { get; init; }
    public required Label SavedAs { get; init; }

    public void ShowName(string name, int tier)
    {
        ItemName.Text = name;
        Tier.Show(tier);
    }
}
