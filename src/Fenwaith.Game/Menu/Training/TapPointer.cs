namespace Fenwaith.Game;

/// <summary>A button that the tour of the menu points out to new players.</summary>
/// <param name="Lesson">The tour points at the buttons of one lesson in succession. The next lesson starts when the menu is opened
/// again.</param>
/// <param name="First">Button that shows what the page is for. The tour points at it before it points at the back button.</param>
public sealed record TapPointer(int Lesson, string Panel, string Button, string First = "")
{
    /// <summary>The button that closes a page.</summary>
    public const string BackButton = "Back";

    /// <summary>The button that opens the menu's list.</summary>
    public const string MenuButton = "MenuButton";

    private const string Training = "Training";

    // Profiles store by index into this list which buttons are still to be shown, so new ones go to the end.
    public static readonly ImmutableArray<TapPointer> All =
    [
        new(1, "BottomPanel",                "Play"),
        new(2, "TopPanel",                   MenuButton),
        new(2, "MenuPanel",                  Training),
        new(3, "BottomPanel",                "Cannon"),
        new(3, "UpgradePanel",               BackButton, First: "Offer"),
        new(4, "TopPanel",                   MenuButton),
        new(4, "MenuPanel",                  "Garage"),
        new(4, "TankSelectorPanel",          BackButton, First: Words.MossGarage.Name),
        new(5, "RightPanel",                 "Rating"),
        new(6, "TopPanel",                   MenuButton),
        new(6, "MenuPanel",                  "Options"),
        new(6, PanelState.OptionsPanelName,  BackButton),
        new(7, "LeftPanel",                  "slot01"),
        new(7, "BoosterPanel",               BackButton),
    ];

    /// <summary>Whether the button is in the list that the menu button opens.</summary>
    public bool IsInList => Panel == "MenuPanel";

    /// <summary>
    /// Whether the button counts as pressed without being shown, because the player has already completed the training, which takes
    /// minutes, or has the list open. They still get the coins for it.
    /// </summary>
    public bool IsDoneAlready => Button switch
    {
        Training => UserSettings.Instance.IsTutorialFinished,
        MenuButton => MenuPanelController.Instance is { ShowNow: true },
        _ => false,
    };
}
