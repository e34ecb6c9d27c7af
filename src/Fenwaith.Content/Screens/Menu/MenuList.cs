namespace Fenwaith.Content;

/// <summary>The list that the menu button opens, with everything that players need less often than a battle.</summary>
internal static class MenuList
{
    public static Node Build()
    {
        var panel = new MenuPanelController();
        return Layout.Column().Gap(2).Pad(12).Width(330).With(Frames.CreatePanel()).Named("MenuPanel").WithChildren(
            BuildRow<GarageSelectionPage>(UiText.Garage, IconSet.Garage),
            BuildRow<VehicleComparisonPage>(UiText.CompareVehicles, IconSet.Compare),
            BuildRow<StatisticsController>(UiText.Statistics, IconSet.Trophy),
            BuildRow(UiText.Training, IconSet.Training, BattleLauncher.StartTutorial),
            BuildDivider(),
            BuildRow(UiText.Account, IconSet.Person, PanelState.AccountPanelName),
            BuildRow(UiText.Options, IconSet.Gear, PanelState.OptionsPanelName),
            BuildDivider(),
            BuildRow(UiText.Community, IconSet.Friends, FacebookButtonController.OnClickLikeUs).With(new FacebookButtonController()),
            BuildRow(UiText.Forum, IconSet.Chat, static () => WebLinks.Open(AppConstant.ForumUrl)),
            BuildRow(UiText.SendFeedback, IconSet.Mail, WebLinks.WriteToDevelopers),
            BuildRow(UiText.PrivacyPolicy, IconSet.Lock, static () => WebLinks.Open(AppConstant.PrivacyPolicyUrl)),
            BuildDivider(),
            BuildRow(UiText.Quit, IconSet.Exit, static () => MenuManager.Instance?.ShowQuit()))
            .Pin(PinPoint.TopRight, Theme.ScreenMargin, 98).SlideFrom(SlideAnimations.RightOfScreen, panel.Slide).With(panel);

        static Node BuildDivider() => Layout.Column(Frames.BuildDivider()).Pad(12, 6);
    }

    private static Node BuildRow<T>(Phrase text, VectorIcon icon) where T : HangarPage =>
        BuildRow(text, icon, static () => Registry<T>.NewestComponent?.Open())
            .With(new MissingPageCheck { PageName = typeof(T).Name, IsInScene = static () => Registry<T>.NewestComponent != null });

    private static Node BuildRow(Phrase text, VectorIcon icon, string panelName) =>
        BuildRow(text, icon, () => MenuManager.Instance?.SidePanels.Toggle(panelName))
            .With(new MissingPageCheck { PageName = panelName, IsInScene = () => Scenes.Find(panelName) != null });

    private static Node BuildRow(Phrase text, VectorIcon icon, Action onClicked) =>
        Layout.Row(Icons.BuildIcon(icon, 24, Theme.MutedText), Layout.Text(text)).Gap(16).Pad(16, 0).Height(48)
            .MakeClickable(onClicked, Frames.CreateHoverBackground()).Named(text.Name);
}

/// <summary>Logs an error if a row of the menu opens a page that is missing from the scene.</summary>
internal sealed class MissingPageCheck : Component
{
    public required string PageName { get; init; }
    public required Func<bool> IsInScene { get; init; }

    public override void OnStarted()
    {
        if (IsInScene()) return;
        Log.Error($"The row \"{Node.Name}\" of the hangar's list opens {PageName}, which is not in the scene. " +
            "Add the screen that builds it to MainMenuScreen.Build().");
    }
}
