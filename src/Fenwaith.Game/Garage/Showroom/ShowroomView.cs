namespace Fenwaith.Game;

/// <summary>The parts that both showrooms have: what stands in the light, and what can be done with it.</summary>
public sealed class ShowroomView : Component
{
    /// <summary>Takes the page out of a picture.</summary>
    public required Fade Page { get; init; }
    public required Label ItemName { get; init; }
    public required TierView Tier { get; init; }
    public required Node purchasedCongarts { get; init; }

    /// <summary>On a vehicle that can be bought.</summary>
    public required Node vehicleAviableLabel { get; init; }
    public required Offer Offer { get; init; }

    /// <summary>How far the cannon is loaded.</summary>
    public required Plate TestFireProgress { get; init; }

    /// <summary>Tells under which name a picture was saved.</summary>
    public required Node ScreenSavedObject { get; init; }
    public required Label SavedAs { get; init; }

    public void ShowName(string name, int tier)
    {
        ItemName.Text = name;
        Tier.Show(tier);
    }
}
