namespace Fenwaith.Game;

/// <summary>One thing in the light: the player turns it, fires its gun, and is congratulated when he has just bought it.</summary>
public abstract class ShowroomPage : HangarPage
{
    public required Label ItemName { get; init; }
    public required Label TierLabel { get; init; }
    public required Node purchasedCongarts { get; init; }
    public required Offer Offer { get; init; }

    /// <summary>How far the cannon is loaded.</summary>
    public required Plate TestFireProgress { get; init; }

    private bool _isNew;

    /// <summary>The player has just bought what the page shows.</summary>
    protected void PlayAplaus()
    {
        _isNew = true;
        AudioController.Instance?.PlayCongratulations();
    }

    protected override void Show()
    {
        purchasedCongarts.IsOn = _isNew;
        GarageManager.Instance?.Fireworks.IsOn = _isNew;
    }

    protected override void Went()
    {
        _isNew = false;
        GarageManager.Instance?.Fireworks.IsOn = false;
        StopTestFire();
        base.Went();
    }

    public override void Frame()
    {
        base.Frame();
        if (ShowNow) TestFireProgress.Fill = GarageManager.Instance?.Shown?.Progress ?? 0;
    }

    public static void StartTestFire() => GarageManager.Instance?.StartTestFire();
    public static void StopTestFire() => GarageManager.Instance?.StopTestFire();
}
