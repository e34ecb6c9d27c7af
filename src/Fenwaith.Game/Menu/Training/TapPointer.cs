namespace Fenwaith.Game;

/// <summary>A button that the tour of the menu shows to new players.</summary>
/// <param name="LessonNumber">The buttons of one lesson are shown each time the menu opens.</param>
/// <param name="PrecedingButton">Name of another button on the page that the tour shows before this one, if any.</param>
public sealed record TapPointer(int LessonNumber, string Panel, string Button, string PrecedingButton = "")
{
    public const string BackButton = "Back";

    /// <summary>The button that opens the menu's list of pages.</summary>
    public const string MenuButton = "MenuButton";
    private const string TrainingButtonName = "Training";

    // New entries have to be added at the end, because profiles store by index which of these buttons the player still has to press.
    public static readonly ImmutableArray<TapPointer> All =
    [
        new(1, "BottomPanel",                "Play"),
        new(2, "TopPanel",                   MenuButton),
        new(2, "MenuPanel",                  TrainingButtonName),
        new(3, "BottomPanel",                "Cannon"),
        new(3, "UpgradePanel",               BackButton, PrecedingButton: "Offer"),
        new(4, "TopPanel",                   MenuButton),
        new(4, "MenuPanel",                  "Garage"),
        new(4, "TankSelectorPanel",          BackButton, PrecedingButton: UiText.MossGarage.Name),
        new(5, "RightPanel",                 "Rating"),
        new(6, "TopPanel",                   MenuButton),
        new(6, "MenuPanel",                  "Options"),
        new(6, PanelState.OptionsPanelName,  BackButton),
        new(7, "LeftPanel",                  "slot01"),
        new(7, "BoosterPanel",               BackButton),
    ];

    /// <summary>Whether this is the button that closes a page. It only exists while the page is open.</summary>
    public bool IsBackButton => Button == BackButton;

    /// <summary>Whether the tour skips the button because the player no longer needs it. They still get the coins for it.</summary>
    public bool IsAlreadyDone => Button switch
    {
        TrainingButtonName => UserSettings.Instance.IsTutorialFinished,
        MenuButton => MenuPanelController.Instance is { IsOpen: true },
        _ => false,
    };

    /// <summary>Finds the button that the player has to press next: this one, or one that leads to it.</summary>
    /// <param name="pressedButton">Name of the button that the player has just pressed to get here. Empty if there is none.</param>
    public Node? FindNextButton(string pressedButton)
    {
        if (Panel == "MenuPanel" && MenuPanelController.Instance is { IsOpen: false }) return Scenes.Find("TopPanel")?.Find(MenuButton);
        var isFirstButtonDue = PrecedingButton != "" && PrecedingButton != pressedButton;
        if (UpgradeuUI.Instance is { IsShowingRunningUpgrade: true }) isFirstButtonDue = false; // nothing can be bought then
        return Scenes.Find(Panel)?.Find(isFirstButtonDue ? PrecedingButton : Button);
    }
}

/// <summary>Which buttons of the menu's tour the player still has to press. The profile has one bit for each button.</summary>
internal sealed class TourProgress(UserSettings settings)
{
    public bool IsPending(TapPointer step) => (settings.HelpPointers & GetBit(step)) != 0;

    /// <summary>Counts a button as pressed.</summary>
    /// <returns>The next button of the same lesson, or null if the lesson is complete.</returns>
    public TapPointer? Complete(TapPointer step)
    {
        settings.HelpPointers &= ~GetBit(step);
        BackEndManager.Instance?.Settings.UploadHelpPointers();
        var nextStep = TapPointer.All.ElementAtOrDefault(TapPointer.All.IndexOf(step) + 1);
        return nextStep?.LessonNumber == step.LessonNumber ? nextStep : null;
    }

    private static int GetBit(TapPointer step) => 1 << TapPointer.All.IndexOf(step);
}
