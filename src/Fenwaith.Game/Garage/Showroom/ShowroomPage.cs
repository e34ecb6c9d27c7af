namespace Fenwaith.Game;

/// <summary>
/// Base class of the showroom pages. The player can turn the item, fire its gun and take screenshots. After buying the item, they are
/// congratulated.
/// </summary>
public abstract class ShowroomPage : HangarPage
{
    private const double FireworksDelaySeconds = 2;

    public required UserSettings Profile { get; init; }
    public required GarageManager Hangar { get; init; }
    public required GarageShop Shop { get; init; }
    public required ShowroomView View { get; init; }

    protected override Swipe? BackSwipe => null;

    /// <summary>When the fireworks start. Null if the player hasn't just bought the item.</summary>
    private double? _fireworksTime;

    /// <summary>Opens the page. If it's already open, shows another item.</summary>
    protected void ShowItem()
    {
        if (!IsOpen) Open();
        else
        {
            OnOpened();
            Refresh();
        }
    }

    /// <summary>Congratulates the player on the purchase of the item.</summary>
    protected void PlayAplaus()
    {
        _fireworksTime = Clock.Now + FireworksDelaySeconds;
        AudioController.Instance?.Play(Announcement.Congratulations);
    }

    protected override void ShowValues() => View.purchasedCongarts.IsOn = _fireworksTime != null;

    protected override void OnClosed()
    {
        _fireworksTime = null;
        Hangar.Fireworks.IsOn = false;
        StopTestFire();
        base.OnClosed();
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (!IsOpen) return;
        View.TestFireProgress.FillFraction = Hangar.ShownWeapon?.Progress ?? 0;
        Hangar.Fireworks.IsOn = Clock.Now >= _fireworksTime;
    }

    public void StartTestFire() => Hangar.StartTestFire();
    public void StopTestFire() => Hangar.StopTestFire();

    protected abstract bool IsOwned { get; }

    /// <summary>Selects or mounts the item for the next battle.</summary>
    public abstract void OnClickSelectLabel();

    /// <summary>Selects the item that the player has tapped. If the player doesn't own it, returns to the previous page instead.</summary>
    public void OnClickToTank()
    {
        if (IsOwned) OnClickSelectLabel();
        else GoBack();
    }

    public void OnClickScreenShot() => View.TakeScreenshot();
}
