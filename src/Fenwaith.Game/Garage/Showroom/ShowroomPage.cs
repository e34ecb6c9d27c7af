namespace Fenwaith.Game;

/// <summary>
/// Base class of the showroom pages. The player can turn the item, fire its gun and take screenshots. After buying the item, they are
/// congratulated.
/// </summary>
public abstract class ShowroomPage : HangarPage
{
    private const double ScreenShootAnimDelay = 1.833, SecondsToFireworks = 2;

    public required ShowroomView View { get; init; }

    protected override Swipe? BackSwipe => null;

    private bool _isJustBought;
    private double _fireworksAt;

    /// <summary>Opens the page. If it's already open, shows another item.</summary>
    protected void ShowItem()
    {
        if (!ShowNow) ShowPanel();
        else
        {
            OnOpened();
            Refresh();
        }
    }

    /// <summary>Congratulates the player on the purchase of the item.</summary>
    protected void PlayAplaus()
    {
        _isJustBought = true;
        _fireworksAt = Clock.Now + SecondsToFireworks;
        AudioController.Instance?.PlayCongratulations();
    }

    protected override void Show() => View.purchasedCongarts.IsOn = _isJustBought;

    protected override void OnClosed()
    {
        _isJustBought = false;
        GarageManager.Instance?.Fireworks.IsOn = false;
        StopTestFire();
        base.OnClosed();
    }

    public override void Frame()
    {
        base.Frame();
        if (!ShowNow || GarageManager.Instance is not { } garage) return;
        View.TestFireProgress.Fill = garage.ShownWeapon?.Progress ?? 0;
        garage.Fireworks.IsOn = _isJustBought && Clock.Now >= _fireworksAt;
    }

    public static void StartTestFire() => GarageManager.Instance?.StartTestFire();
    public static void StopTestFire() => GarageManager.Instance?.StopTestFire();

    protected abstract bool IsOwned { get; }

    /// <summary>Selects or mounts the item for the next battle.</summary>
    public abstract void OnClickSelectLabel();

    /// <summary>Selects the item that the player has tapped. If the player doesn't own it, returns to the previous page instead.</summary>
    public void OnClickToTank()
    {
        if (IsOwned) OnClickSelectLabel();
        else GoBack();
    }

    public void OnClickScreenShot() => Begin(TakeScreenshot());

    /// <summary>Hides the page while the screenshot is taken, so that only the item is visible on it.</summary>
    private IEnumerator<Wait> TakeScreenshot()
    {
        View.Page.Opacity = 0;
        yield return Wait.Drawn();
        var picture = Screen.TakeScreenshot();
        View.Page.Opacity = 1;
        if (picture.Length == 0) yield break; // the game runs without graphics
        var name = string.Create(CultureInfo.InvariantCulture, $"Fenwaith-{Clock.Local:yyyyMMdd-HHmmss}.png");
        Files.Write(name, picture);
        PlayAnimationScreenshotSaved(name);
    }

    private void PlayAnimationScreenshotSaved(string name)
    {
        View.ScreenSavedObject.IsOn = true;
        View.SavedAs.Text = Words.PictureSaved.With(name);
        AudioController.Instance?.PlayScreenshotTaken();
        After(ScreenShootAnimDelay, () => View.ScreenSavedObject.IsOn = false);
    }
}
