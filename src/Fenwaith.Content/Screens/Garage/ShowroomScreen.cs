namespace Fenwaith.Content;

/// <summary>The pages of the showroom, where players look at a single vehicle or cannon from all sides.</summary>
public static class ShowroomScreen
{
    public static Node BuildVehiclePage(HangarDisplay hangar, GarageShop shop, UserSettings profile) =>
        Build("ShowroomPanel", new VehicleShowroom { Profile = profile, Hangar = hangar, Shop = shop, View = CreateView() });

    public static Node BuildWeaponPage(HangarDisplay hangar, GarageShop shop, UserSettings profile) =>
        Build("ShowroomWeaponPanel", new CannonShowroom { Profile = profile, Hangar = hangar, Shop = shop, View = CreateView() });

    /// <summary>Creates what changes on a page. <see cref="BuildItemDetails"/> arranges most of it.</summary>
    private static ShowroomView CreateView()
    {
        var purchasedLabel = Labels.CreateLabel(UiText.VehiclePurchased, Theme.LeadFontSize, Theme.Gold, weight: FontWeight.SemiBold);
        var availableLabel = Labels.CreateLabel(UiText.VehicleAvailable, Theme.LeadFontSize, weight: FontWeight.SemiBold);
        var fileNameLabel = Labels.CreateLabel("", Theme.SmallFontSize, weight: FontWeight.SemiBold);
        var view = new ShowroomView
        {
            PageFade = new(),
            ItemName = Labels.CreateLabel("", Theme.HugeFontSize, weight: FontWeight.Bold, hasOutline: true),
            Tier = VehicleViews.CreateTier(),
            Congratulations = BuildNotice(IconSet.Star, Theme.Gold, purchasedLabel),
            AvailableNotice = BuildNotice(IconSet.Check, Theme.SuccessColor, availableLabel, isOn: false),
            Offer = Offers.Create(),
            TestFireProgress = new(),
            ScreenshotNotice = BuildNotice(IconSet.Check, Theme.SuccessColor, fileNameLabel, isOn: false),
            SavedFileName = fileNameLabel,
        };
        view.ItemName.Spacing = 4;
        return view;
    }

    private static Node Build(string name, ShowroomPage page)
    {
        var view = page.View;
        var touchArea = new Button(); // where the player can turn, zoom and tap the item
        var previewArea = new Node("Hand") { touchArea, new ShowRoomZoom { Area = touchArea, Tap = page.OnItemTapped } }.Fill();
        return Pages.BuildSlidingPage(name, page, previewArea,
            Pages.BuildHeader(UiText.Showroom, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.Row().Gap(14).PinToCorner(PinPoint.TopRight).SlideFrom(SlideAnimations.AboveScreen).WithChildren(
                view.ScreenshotNotice,
                Buttons.BuildSecondaryButton(UiText.TakeScreenshot, page.TakeScreenshot, IconSet.Camera, Pages.HeaderHeight),
                ShareButton.Build(PhotoShare.ShowroomSetting)),
            BuildItemDetails(page))
            .With(view.PageFade, view);
    }

    /// <summary>The name of the vehicle or cannon, with its price and the button for a test shot.</summary>
    private static Node BuildItemDetails(ShowroomPage page)
    {
        var view = page.View;
        var details = Layout.Column().Gap(8).CrossAlign(Alignment.Centre).WithChildren(
            view.Congratulations,
            view.AvailableNotice,
            Layout.Row(view.Tier.Node, Layout.Text(view.ItemName)).Gap(20),
            Layout.Space(6),
            Layout.Row(BuildTestFireButton(page), view.Offer.Node.Width(480)).Gap(16).CrossAlign(Alignment.End));
        return details.Pin(PinPoint.Bottom, insetY: 44).SlideFrom(SlideAnimations.BelowScreen);
    }

    /// <summary>A notice on a dark panel, which makes it readable in front of any background.</summary>
    private static Node BuildNotice(VectorIcon icon, Color color, Label text, bool isOn = true)
    {
        var notice = Layout.Row(Icons.BuildIcon(icon, 18, color), Layout.Text(text)).Gap(10).Pad(18, 0).Height(44)
            .With(Frames.CreatePanel(radius: 22)).Named("Notice");
        notice.IsOn = isOn;
        return notice;
    }

    /// <summary>The button that fires the cannon while it is held down. It also shows the reload progress.</summary>
    private static Node BuildTestFireButton(ShowroomPage page)
    {
        var button = Buttons.BuildSecondaryButton(UiText.TestFireCannon, icon: IconSet.Scope, height: Buttons.PrimaryButtonHeight)
            .WithShortcut(Key.Space);
        var buttonWidget = button.Get<Button>()!;
        buttonWidget.Pressed = page.StartTestFire;
        buttonWidget.Released = page.StopTestFire;
        var reloadBar = ProgressBars.BuildProgressBar(page.View.TestFireProgress, Theme.PrimaryColor, height: 5);
        return button.Width(260).WithChildren(reloadBar.PinToEdge(isTop: false, margin: 12)).Named("TestFire");
    }
}
