namespace Fenwaith.Content;

/// <summary>The pages of the showroom, where players look at a single vehicle or cannon from all sides.</summary>
public static class ShowroomScreen
{
    public static Node BuildVehiclePage()
    {
        var page = Build("ShowroomPanel", static () => TankViewerControlleruUI.Instance, out var animator, out var view);
        return page.With(new TankViewerControlleruUI { Slide = animator, View = view });
    }

    public static Node BuildWeaponPage()
    {
        var page = Build("ShowroomWeaponPanel", static () => ShowRoomWeapon.Instance, out var animator, out var view);
        return page.With(new ShowRoomWeapon { Slide = animator, View = view });
    }

    private static Node Build(string name, Func<ShowroomPage?> getPage, out Animator animator, out ShowroomView view)
    {
        var header = Dialogs.BuildPageHeader(UiText.Showroom, () => getPage()?.GoBack())
            .SlideFrom(SlideAnimations.AboveScreen, out var headerAnimator);

        var fileNameLabel = Frames.CreateLabel("", Theme.SmallFontSize, weight: FontWeight.SemiBold);
        var savedNotice = BuildNotice(IconSet.Check, Theme.SuccessColor, fileNameLabel);
        savedNotice.IsOn = false;
        var screenshotRow = Layout.Row().Gap(14).PinToCorner(1, 1).SlideFrom(SlideAnimations.AboveScreen, out var screenshotAnimator)
            .WithChildren(
                savedNotice,
                Buttons.BuildSecondaryButton(UiText.TakeScreenshot, () => getPage()?.OnClickScreenShot(), IconSet.Camera,
                    Dialogs.HeaderHeight),
                BuildShareButton("shfbsr"));

        var reloadBar = new RoundedPanel();
        var purchasedLabel = Frames.CreateLabel(UiText.VehiclePurchased, Theme.LeadFontSize, Theme.Gold, weight: FontWeight.SemiBold);
        var availableLabel = Frames.CreateLabel(UiText.VehicleAvailable, Theme.LeadFontSize, weight: FontWeight.SemiBold);
        var bottomPanel = Layout.Column().Gap(8).CrossAlign(0).Pin(0.5f, 0, 0, 44);
        bottomPanel.SlideFrom(SlideAnimations.BelowScreen, out var bottomAnimator).WithChildren(
            BuildNotice(IconSet.Star, Theme.Gold, purchasedLabel).AssignTo(out var purchasedNotice),
            BuildNotice(IconSet.Check, Theme.SuccessColor, availableLabel).AssignTo(out var availableNotice),
            Layout.Row().Gap(20).WithChildren(
                UiElements.BuildTier(out var tierView),
                Layout.Text(out var nameLabel, Theme.HugeFontSize, weight: FontWeight.Bold, hasOutline: true)),
            Layout.Space(6),
            Layout.Row(BuildTestFireButton(reloadBar), PurchaseElements.BuildBuyPanel(out var offer).Width(480)).Gap(16).CrossAlign(1));
        nameLabel.Spacing = 4;
        availableNotice.IsOn = false;

        var button = new Button();
        var previewArea = new Node("Hand") { button, new ShowRoomZoom { Area = button, Tap = () => getPage()?.OnClickToTank() } }.Fill();
        var fade = new Fade();
        view = new()
        {
            PageFade = fade,
            ItemName = nameLabel,
            Tier = tierView,
            purchasedCongarts = purchasedNotice,
            vehicleAviableLabel = availableNotice,
            Offer = offer,
            TestFireProgress = reloadBar,
            ScreenSavedObject = savedNotice,
            SavedFileName = fileNameLabel,
        };
        ReadOnlySpan<Animator> panelAnimators = [headerAnimator, screenshotAnimator, bottomAnimator];
        return Pages.BuildSlidingPage(name, out animator, panelAnimators, previewArea, header, screenshotRow, bottomPanel).With(fade, view);
    }

    /// <summary>A notice on a dark panel, which makes it readable in front of any background.</summary>
    private static Node BuildNotice(VectorIcon icon, Color color, Label text) =>
        Layout.Row(UiElements.BuildIcon(icon, 18, color), Layout.Text(text))
            .Gap(10).Pad(18, 0).Height(44).With(Frames.CreatePanel(radius: 22)).Named("Notice");

    /// <summary>The button that fires the cannon while it is held down. It also shows the reload progress.</summary>
    private static Node BuildTestFireButton(RoundedPanel reloadBar)
    {
        var button = Buttons.BuildSecondaryButton(UiText.TestFireCannon, static () => { }, IconSet.Scope, Buttons.PrimaryButtonHeight)
            .WithShortcut(Key.Space);
        var buttonWidget = button.Get<Button>()!;
        buttonWidget.Pressed = ShowroomPage.StartTestFire;
        buttonWidget.Released = ShowroomPage.StopTestFire;
        buttonWidget.Clicked = null;
        return button.Width(260)
            .WithChildren(UiElements.BuildProgressBar(reloadBar, Theme.PrimaryColor, 5).PinToEdge(isTop: false, margin: 12))
            .Named("TestFire");
    }

    /// <param name="settingName">The name of the server setting that allows players to share screenshots here.</param>
    internal static Node BuildShareButton(string settingName)
    {
        PhotoShare photoShare = null!;
        var button = Buttons.BuildSecondaryButton(UiText.Share, () => photoShare.OnClickShareFB(), IconSet.Camera, Dialogs.HeaderHeight);
        var notice = UiElements.BuildChip(UiText.Shared, Theme.SuccessColor, IconSet.Check);
        notice.IsOn = button.IsOn = false;
        photoShare = new() { SettingName = settingName, Button = button, Notice = notice };
        return Layout.Row(notice, button).Gap(14).With(photoShare).Named("Share");
    }
}
