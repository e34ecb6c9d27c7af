namespace Fenwaith.Game;

// Shortcuts to the messages that the menu shows.
public sealed partial class StartManager
{
    public static StartManager? Instance => Registry<StartManager>.NewestComponent;

    public void ShowMessageAfterBattle() => Begin(AfterBattleOffers.ShowWhenReady());
    public void ShowNewsPanel() => _prompts.ShowUnreadNews();
    public static void SetBlasterFirst() => new MenuPrompts(UserSettings.Instance).OfferControllerSetup();
    public static void SetBlaster() => MenuPrompts.ShowControllerSetup();
    public static void SetGraphicQuality() => QualityChoice.ApplyFrameRate();
}
