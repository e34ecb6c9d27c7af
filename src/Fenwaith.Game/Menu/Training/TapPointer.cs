namespace Fenwaith.Game;

/// <summary>A button that the helping hand shows to a new player.</summary>
/// <param name="Lesson">Buttons of one lesson follow each other at once; the next lesson waits for the next look at the menu.</param>
/// <param name="Panel">The node in which the button is.</param>
/// <param name="First">What the page is for: the hand shows this button before it shows the way back.</param>
public sealed record TapPointer(int Lesson, string Panel, string Button, string First = "")
{
    /// <summary>Leads out of every page.</summary>
    public const string BackButton = "Back";

    /// <summary>Opens the list.</summary>
    public const string MenuButton = "MenuButton";

    private const string Training = "Training";

    // Profiles remember by the place in this list what is still to be shown: new ones go to the end.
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

    /// <summary>It is in the list behind the menu button.</summary>
    public bool IsInList => Panel == "MenuPanel";

    /// <summary>
    /// The training takes minutes: whoever has been there before the hand came is paid for it, and needs no way there. Nor does whoever
    /// has the list open.
    /// </summary>
    public bool IsDoneAlready => Button switch
    {
        Training => UserSettings.Instance.IsTutorialFinished,
        MenuButton => MenuPanelController.Instance is { ShowNow: true },
        _ => false,
    };
}
