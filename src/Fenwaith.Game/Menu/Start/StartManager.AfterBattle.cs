namespace Fenwaith.Game;

/// <summary>Messages that the main menu shows after certain battles, for example the offer to choose a name.</summary>
public sealed partial class StartManager
{
    internal const string QualityChosenKey = "isQualityChosen";
    private const string FreeNickShownKey = "isShowFreeNick", SocialShownKey = "isShowSendInfo";
    private const int BattlesToNick = 6, BattlesToSocial = 8, BattlesToMail = 12, BattlesPerOffer = 39;
    private const float MinHighQualityFps = 20;

    public void ShowMessageAfterBattle() => Begin(ShowMessageWhenFree());

    /// <summary>Waits until all other windows and the chat panel are closed, so that the message doesn't cover them.</summary>
    private static IEnumerator<Wait> ShowMessageWhenFree()
    {
        do yield return Wait.Seconds(1);
        while (WindowManager.IsActiveWindowGameMenuOrOptions || TeamPlay.BackFromTeamGame);
        ShowDueMessage();
    }

    private static void ShowDueMessage()
    {
        var (battles, settings) = (TankManager.Instance.GetAllBattles(), UserSettings.Instance);
        switch (battles)
        {
            case BattlesToNick when !settings.IsFreeNickChange && IsFirstTime(FreeNickShownKey):
                WindowManager.ShowWindowSystemMessage()?.SetLabelFreeNick();
                break;
            case BattlesToSocial when CanLinkService && IsFirstTime(SocialShownKey):
                WindowManager.ShowWindowSystemMessage()?.AutomaticLoginToSocialAccount(SocialLink.FirstSupported);
                break;
            case BattlesToMail when GameServer.SendsMail && ServerLogin.Mail == "":
                WindowManager.ShowWindowSystemMessage()?.SetLabelSendAccountInfo();
                break;
            case not 1: // after their first battle, players have enough to look at
                if (!BackEndManager.ShowGreeting()) ShowRandomOffer();
                break;
        }
    }

    /// <summary>
    /// Whether to suggest linking an account at an external service. False if one is already linked or the server supports none.
    /// </summary>
    private static bool CanLinkService =>
        SocialLink.Current == null && !BackEndManager.IsAutomaticLinkToSocial && SocialLink.FirstSupported != SocialId.None;

    private static bool IsFirstTime(string preference)
    {
        if (Preferences.GetInteger(preference) == 1) return false;
        Preferences.Set(preference, 1);
        return true;
    }

    /// <summary>Occasionally advertises elite vehicles or the premium account, each after one battle in 39 on average.</summary>
    private static void ShowRandomOffer()
    {
        AppManager.IsReadyShowMessageDiscountPlatinumAccount = false;
        var draw = Dice.NextInteger(1, BattlesPerOffer + 1);
        if (ShopPanelController.Instance is not { ShowNow: false }) return; // the player may have opened the shop already
        var hasAllElites = Products.GetProducts(ShoppingEnum.AceTank).All(static product => product.IsOwned);
        if (draw == 1 && !hasAllElites) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyAcetank();
        if (draw == 2) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyPlatinum();
    }

    /// <summary>
    /// Chooses the graphics quality by the frame rate of the player's first battle, unless they have already chosen it. Called as soon as
    /// that battle is over, because players who find the game too slow may quit without returning to the menu.
    /// </summary>
    internal static void ChooseQuality()
    {
        var isFirst = GameStats.Instance.GameAvgFps > 0 && TankManager.Instance.GetAllBattles() == 1;
        if (isFirst && IsFirstTime(QualityChosenKey)) SetGraphicQuality();
    }

    public static void SetGraphicQuality() =>
        UserSettings.Instance.IsGameGraphicsLowQuality = GameStats.Instance.GameAvgFps <= MinHighQualityFps;
}
