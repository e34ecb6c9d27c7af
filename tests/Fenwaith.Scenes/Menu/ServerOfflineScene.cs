using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the messages that appear in the hangar and on its pages while the server can't be reached.</summary>
public class ServerOfflineScene : MenuPageScene
{
    private const double NoticeDelaySeconds = 9;

    public override Node Build() => base.Build().With(new ChatManager());

    public override IEnumerator<Wait> Play()
    {
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.ShortcutClan = "IW";
        MenuManager.Instance!.ShowMenu();
        yield return Wait.ForSeconds(NoticeDelaySeconds);
        yield return TakeScreenshot("1-hangar");
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        Social.Instance.PublicChat.Send("good evening");
        yield return Wait.ForSeconds(3);
        yield return TakeScreenshot("2-messages");
        ChatPanelController.Instance.Open(ActualChatPanel.Clan);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("2-clan");
        ChatPanelController.Instance.Open(ActualChatPanel.BrigadeBattle);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("2-clan-war");
        ShopPanelController.Instance!.Open(ShoppingEnum.Coins);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("3-shop");
        TankSelectorController.Instance!.Open();
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("4-garages");
        MenuManager.Instance.PlayAnimation(PanelState.AccountPanelName);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("5-account");
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Weapon);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("6-upgrades");
    }
}

public sealed class ServerOfflineInRussianScene : ServerOfflineScene
{
    protected override string Language => StaticIdentifiers.RU_TRANS;
}
