namespace Fenwaith.Game;

/// <summary>What the menu says after certain battles, one thing at a time.</summary>
public sealed partial class StartManager
{
    internal const string QualityChosen = "isQualityChosen";
    private const string FreeNickShown = "isShowFreeNick", SocialShown = "isShowSendInfo";
    private const int BattlesToNick = 6, BattlesToSocial = 8, BattlesToMail = 12, OffersOneIn = 39;
    private const float FramesOfHighQuality = 20;

    public void ShowMessageAfterBattle() => After(1, AfterBattle);

    private static void AfterBattle()
    {
        var (battles, settings) = (TankManager.Instance.GetAllBattles(), UserSettings.Instance);
        switch (battles)
        {
            case 1:
                // Other ways lead back here without another battle, and the player may have chosen for himself since.
                if (GameStats.Instance.GameAvgFps > 0 && Once(QualityChosen)) SetGraphicQuality();
                break;
            case BattlesToNick when !settings.IsFreeNickChange && Once(FreeNickShown):
                WindowManager.ShowWindowSystemMessage()?.SetLabelFreeNick();
                break;
            case BattlesToSocial when CanLinkService && Once(SocialShown):
                WindowManager.ShowWindowSystemMessage()?.AutomaticLoginToSocialAccount(SocialLink.Offered);
                break;
            case BattlesToMail when GameServer.SendsLetters && Preferences.Text(Net.ProfileKeys.Mail) == "":
                WindowManager.ShowWindowSystemMessage()?.SetLabelSendAccountInfo();
                break;
            default:
                if (!BackEndManager.Greet()) Offer();
                break;
        }
    }

    /// <summary>An account of another service could open the player's own, and none does yet.</summary>
    private static bool CanLinkService =>
        SocialLink.Own == null && !BackEndManager.IsAutomaticLinkToSocial && SocialLink.Offered != SocialId.None;

    private static bool Once(string preference)
    {
        if (Preferences.Whole(preference) == 1) return false;
        Preferences.Set(preference, 1);
        return true;
    }

    /// <summary>Now and then, and only what can be bought.</summary>
    private static void Offer()
    {
        AppManager.IsReadyShowMessageDiscountPlatinumAccount = false;
        var draw = Dice.Whole(1, OffersOneIn + 1);
        if (ShopPanelController.Instance is not { ShowNow: false }) return; // or he is there already
        if (WindowManager.IsActiveWindowGameMenuOrOptions) return; // what he reads there may not come again
        if (draw == 1) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyAcetank();
        if (draw == 2) WindowManager.ShowWindowSystemMessage()?.SetLabelBuyPlatinum();
    }

    /// <summary>The first battle has shown what this machine can do.</summary>
    public static void SetGraphicQuality() =>
        UserSettings.Instance.IsGameGraphicsLowQuality = GameStats.Instance.GameAvgFps <= FramesOfHighQuality;
}
