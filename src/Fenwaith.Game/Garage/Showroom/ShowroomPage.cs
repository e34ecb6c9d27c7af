namespace Fenwaith.Game;

/// <summary>
/// Base class of the showroom pages. The player can turn the item, fire its gun and take screenshots. After buying the item, they are
/// congratulated.
/// </summary>
public abstract class ShowroomPage : HangarPage
{
    private const double ScreenShootAnimDelay = 1.833, FireworksDelay = 2;

    public required ShowroomView View { get; init; }

    protected override Swipe? BackSwipe => null;

    private bool _wasJustBought;
    private double _fireworksTime;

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
        _wasJustBought = true;
        _fireworksTime = Clock.Now + FireworksDelay;
        AudioController.Instance?.Play(Announcement.Congratulations);
    }

    protected override void Show() => View.purchasedCongarts.IsOn = _wasJustBought;

    protected override void OnClosed()
    {
        _wasJustBought = false;
        GarageManager.Instance?.Fireworks.IsOn = false;
        StopTestFire();
        base.OnClosed();
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (!ShowNow || GarageManager.Instance is not { } garage) return;
        View.TestFireProgress.FillFraction = garage.ShownWeapon?.Progress ?? 0;
        garage.Fireworks.IsOn = _wasJustBought && Clock.Now >= _fireworksTime;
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
        View.PageFade.Opacity = 0;
        yield return Wait.UntilDrawn();
        var screenshot = Screen.TakeScreenshot();
        View.PageFade.Opacity = 1;
        if (screenshot.Length == 0) yield break; // the game runs without graphics
        var fileName = string.Create(CultureInfo.InvariantCulture, $"Fenwaith-{Clock.Local:yyyyMMdd-HHmmss}.png");
        Files.Write(fileName, screenshot);
        PlayAnimationScreenshotSaved(fileName);
    }

    private void PlayAnimationScreenshotSaved(string fileName)
    {
        View.ScreenSavedObject.IsOn = true;
        View.SavedFileName.Text = UiText.ScreenshotSaved.Format(fileName);
        AudioController.Instance?.Play(Announcement.ScreenshotTaken);
        RunAfter(ScreenShootAnimDelay, () => View.ScreenSavedObject.IsOn = false);
    }
}
