namespace Fenwaith.Game;

/// <summary>The elements that both showroom pages have.</summary>
public sealed partial class ShowroomView : Component
{
    private const double NoticeSeconds = 1.833;

    /// <summary>Makes the page invisible while a screenshot is taken.</summary>
    public required Fade PageFade { get; init; }
    public required Label ItemName { get; init; }
    public required TierView Tier { get; init; }
    public required Node Congratulations { get; init; }

    /// <summary>Only shown if the player can buy the vehicle now.</summary>
    public required Node AvailableNotice { get; init; }
    public required GarageOffer Offer { get; init; }
    public required RoundedPanel TestFireProgress { get; init; }
    public required Node ScreenshotNotice { get; init; }
    public required Label SavedFileName { get; init; }

    public void ShowName(string name, int tier)
    {
        ItemName.Text = name;
        Tier.Show(tier);
    }

    /// <summary>Saves a picture of the item. The page is hidden while it's taken, so that only the item is visible.</summary>
    public void TakeScreenshot() => Begin(HidePageAndTakeScreenshot());

    private IEnumerator<Wait> HidePageAndTakeScreenshot()
    {
        PageFade.Opacity = 0;
        yield return Wait.UntilDrawn();
        var screenshot = Screen.TakeScreenshot();
        PageFade.Opacity = 1;
        if (screenshot.Length == 0) yield break; // the game runs without graphics
        var fileName = string.Create(CultureInfo.InvariantCulture, $"Fenwaith-{Clock.Local:yyyyMMdd-HHmmss}.png");
        Files.Write(fileName, screenshot);
        ShowNotice(fileName);
    }

    private void ShowNotice(string fileName)
    {
        ScreenshotNotice.IsOn = true;
        SavedFileName.Text = UiText.ScreenshotSaved.Format(fileName);
        AudioController.Instance?.Play(Announcement.ScreenshotTaken);
        RunAfter(NoticeSeconds, () => ScreenshotNotice.IsOn = false);
    }
}
