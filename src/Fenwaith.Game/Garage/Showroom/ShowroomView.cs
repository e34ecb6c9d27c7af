namespace Fenwaith.Game;

/// <summary>The elements that both showroom pages have.</summary>
public sealed class ShowroomView : Component
{
    /// <summary>Makes the page invisible while a screenshot is taken.</summary>
    public required Fade PageFade { get; init; }
    public required Label ItemName { get; init; }
    public required TierView Tier { get; init; }
    public required Node purchasedCongarts { get; init; }

    /// <summary>Only shown if the player can buy the vehicle now.</summary>
    public required Node vehicleAviableLabel { get; init; }
    public required GarageOffer Offer { get; init; }

    /// <summary>Shows the reload progress of the cannon.</summary>
    public required RoundedPanel TestFireProgress { get; init; }

    /// <summary>The notice that a screenshot has been saved.</summary>
    public required Node ScreenSavedObject { get; init; }
    public required Label SavedFileName { get; init; }

    public void ShowName(string name, int tier)
    {
        ItemName.Text = name;
        Tier.Show(tier);
    }
}
