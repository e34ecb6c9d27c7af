using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Passes on what the server has sent to the parts of the game that use or show it.</summary>
internal static class ServerUpdates
{
    public static void ApplyGameProperties(string properties)
    {
        Social.Instance.ChatBan.ClearServerBan();
        GamePropertiesManager.RestoreFromString(properties);
        var isGamesAccountOffered = Preferences.GetInteger(Endpoints.HasGamesAccount) == 1;
        if (isGamesAccountOffered && !ExternalServices.IsAvailable(ExternalServices.Players))
            ExternalServices.Players = new ServiceAccount(SocialId.GooglePlay);
    }

    /// <summary>Called when the profile has been compared with the server's copy, which may have replaced it.</summary>
    public static void ShowProfile()
    {
        AchievementController.Instance?.Setup();
        MenuManager.Instance?.RefreshScreen();
        StartManager.Instance?.CompleteUpgrades();
        TapPointerController.Instance?.ShowNextStep();
        ChatManager.Instance?.Setup();
        StartManager.Instance?.ReloadIfLanguageChanged();
    }

    /// <summary>Warns the player once. From then on, the menu shows why they aren't signed in.</summary>
    public static void WarnAboutUnknownServer()
    {
        if (MenuManager.Instance != null) WindowManager.ShowWindowSystemMessage()?.SetLabelUnknownServer();
    }

    public static void ShowPrices()
    {
        foreach (var overlay in Registry<IHangarOverlay>.All)
            if (overlay is HangarPage { IsOpen: true } hangarPage) hangarPage.Refresh();
    }

    public static void ShowNewNick(bool isFree)
    {
        ChatManager.Instance?.Setup(); // other players only know the old name
        if (!isFree) MenuSounds.PlayPurchase();
        AccountPanelController.Instance?.OfferMail();
    }
}
