using System.IO;
using System.Threading;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates a player who double-clicks everything, for ten minutes each in the garage, the shop, the messages and the clan page. The
/// second click must not press a different button, or make the player pay twice.
/// </summary>
public sealed class DoubleClicksBench : Bench
{
    private const double FrameDuration = 1 / 30.0;
    private const int OtherPlayerCount = 12, MessageIntervalSeconds = 30;

    private static readonly int[] _vehicleIds = [.. Tanks.PlayableTanks.Select(static tank => tank.GetTankID())];

    private static readonly Dictionary<string, Action<Random>[]> _actionsByPage = new()
    {
        ["garage"] =
        [
            static _ => TankSelectorController.Instance!.Open(),
            static random => PanelSelectorInfouUI.Instance!.ShowInGarage(_vehicleIds[random.Next(_vehicleIds.Length)]),
            static random => TankViewerControlleruUI.Instance!.ShowTank(_vehicleIds[random.Next(_vehicleIds.Length)]),
            static random =>
                UpgradeuUI.Instance!.Open(PossessionsSnapshot.UpgradeKinds[random.Next(PossessionsSnapshot.UpgradeKinds.Length)]),
            static random => BoosterSlotPaneluUI.Instance!.Open((SlotId)random.Next(1, 5)),
            static _ => VehicleInfoDynauUI.Instance!.Open(),
        ],
        ["shop"] = [static random => ShopPanelController.Instance!.Open((ShoppingEnum)random.Next(5))],
        ["messages"] =
        [
            static random => ChatPanelController.Instance!.Open(PickRandom(random,
                ActualChatPanel.Public, ActualChatPanel.Private, ActualChatPanel.Platoon, ActualChatPanel.Notification)),
        ],
        ["clans"] =
        [
            static random => ChatPanelController.Instance!.Open(PickRandom(random,
                ActualChatPanel.Clan, ActualChatPanel.BrigadeBattle, ActualChatPanel.Notification)),
            static _ => Registry<BrigadeStatistics>.NewestComponent!.Open(),
        ],
    };

    private readonly List<string> _doubleClickErrors = [], _ignoredClicks = [];
    private int _doubleClickCount, _repeatedClickCount, _errorCount;

    public override void Run(Report report)
    {
        foreach (var (pageName, openPageActions) in _actionsByPage)
        {
            _doubleClickCount = 0;
            _repeatedClickCount = 0;
            _doubleClickErrors.Clear();
            _ignoredClicks.Clear();
            ClickThroughPages(openPageActions);
            report.Add($"{pageName}-double-clicks", _doubleClickCount, "times");
            report.Add($"{pageName}-done-again", _repeatedClickCount, "times");
            report.Add($"{pageName}-unasked", _doubleClickErrors.Count, "times");
            report.Add($"{pageName}-first-click-lost", _ignoredClicks.Count, "times");
            foreach (var error in _doubleClickErrors.Concat(_ignoredClicks).Distinct().Take(12)) Console.Error.WriteLine(error);
        }
        report.Add("errors", _errorCount, "lines");
    }

    private void ClickThroughPages(Action<Random>[] openPageActions)
    {
        var (random, folder) = (new Random(1), Directory.CreateTempSubdirectory("double-clicks-"));
        using (var server = new ServerHost(new() { DataFolder = folder.FullName, AllowsAnyName = true, Log = static _ => { } }))
        using (var game = OpenMenu(server.Port))
        {
            ServerPlayer[] otherPlayers =
                [.. Enumerable.Range(0, OtherPlayerCount).Select(index => CreateOtherPlayer(server.Port, $"Other{index}"))];
            WaitForAnimations(game, 8);
            UserManager.Instance.Wallet.SetStartBalance(2 * ClanFounding.Price, 10_000);
            Social.Instance.ClanActions.Founding.Found("Double Clicks", "DC", static _ => { });
            foreach (var otherPlayer in otherPlayers) Social.Instance.Contacts.AddFriend(otherPlayer.Nick);
            var (endTime, nextMessageTime) = (Clock.RealTime + GetSetting("MINUTES", 10) * 60, 0.0);
            while (Clock.RealTime < endTime)
            {
                if (Clock.RealTime > nextMessageTime)
                {
                    nextMessageTime = Clock.RealTime + MessageIntervalSeconds;
                    UserManager.Instance.Wallet.SetStartBalance(ClanFounding.Price, 10_000);
                    foreach (var otherPlayer in otherPlayers) SendMessages(otherPlayer, random);
                    Social.Instance.Inbox.Load();
                }
                if (Scenes.Name != AppConstant.SceneMainMenu) GameScenes.LoadMenu();
                else if (IsQuitDialogOpen()) game.Press(Key.Escape);
                else if (random.Next(4) == 0) openPageActions[random.Next(openPageActions.Length)](random);
                WaitForAnimations(game, 1.2);
                game.Release(Key.Escape);
                if (Scenes.Name == AppConstant.SceneMainMenu && !IsQuitDialogOpen()) ClickTwice(game, random);
            }
        }
        folder.Delete(recursive: true);
    }

    private GameHost OpenMenu(int port)
    {
        var game = GameHost.Start(new GameOptions
        {
            Assemblies = GameAssemblies.Content,
            Seed = 1,
            Options = new() { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{port}") },
        });
        Log.LineWritten += (text, _, kind) =>
        {
            if (kind is not (LogKind.Error or LogKind.Exception)) return;
            _errorCount++;
            Console.Error.WriteLine(text);
        };
        ExternalServices.Store = new TrialStore();
        ExternalServices.Videos = new TrialVideos();
        App.LinkOpener = static _ => { };
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        UserSettings.Instance.HelpHand = 0;
        Scenes.Load(AppConstant.SceneMainMenu);
        return game;
    }

    private void ClickTwice(GameHost game, Random random)
    {
        var buttons = new List<Button>();
        Scenes.Root.GetBelow(buttons);
        buttons.RemoveAll(static button => !Widgets.Current.FocusSearch.IsReachable(button));
        if (buttons.Count == 0) return;
        var randomButton = buttons[random.Next(buttons.Count)];
        game.MovePointer(randomButton.Node.Area.Centre);
        WaitForAnimations(game, 0.2);
        if (Widgets.Current.Search.FindButtonAt(Controls.Pointer) is not { Clicked: not null } firstButton) return;
        var (firstButtonName, firstText) = (firstButton.Node.ToString(), DescribeButton(firstButton));
        _doubleClickCount++;
        if (!DoesClickTriggerButton(game, firstButton) && Widgets.Current.Search.FindButtonAt(Controls.Pointer) == firstButton)
            _ignoredClicks.Add($"{firstButtonName} \"{firstText}\" did nothing");
        WaitForAnimations(game, 0.05 + random.NextDouble() * 0.6);

        var (goldBefore, coinsBefore) = (UserManager.Instance.Wallet.Gold, UserManager.Instance.Wallet.Coins);
        if (Widgets.Current.Search.FindButtonAt(Controls.Pointer) is not { Clicked: not null } secondButton)
        {
            Click(game);
            return;
        }
        var secondText = DescribeButton(secondButton);
        if (!DoesClickTriggerButton(game, secondButton)) return;
        _repeatedClickCount++;
        // Double-clicking a back button may go back two pages.
        var isLeaving = firstButton.Key == Key.Escape && secondButton.Key == Key.Escape;
        if ((secondButton != firstButton || firstText != secondText) && !isLeaving)
            _doubleClickErrors.Add($"{firstButtonName} \"{firstText}\", then {secondButton.Node} \"{secondText}\"");
        if (UserManager.Instance.Wallet.Gold < goldBefore || UserManager.Instance.Wallet.Coins < coinsBefore)
            _doubleClickErrors.Add($"{firstButtonName} \"{firstText}\" was paid twice");
    }

    /// <returns>Whether the click triggered the button.</returns>
    private static bool DoesClickTriggerButton(GameHost game, Button button)
    {
        var hasTriggered = false;
        button.Clicked += OnClicked;
        Click(game);
        button.Clicked -= OnClicked;
        return hasTriggered;

        void OnClicked() => hasTriggered = true;
    }

    private static void Click(GameHost game)
    {
        game.PressPointer();
        game.Advance(2 * FrameDuration, FrameDuration);
        game.ReleasePointer();
        game.Advance(FrameDuration, FrameDuration);
    }

    /// <summary>
    /// The text on a button, or in the list row that contains it. Digits are left out, because they may change at any time.
    /// </summary>
    private static string DescribeButton(Button button)
    {
        var (labels, node) = (new List<Label>(), button.Node);
        for (var ancestor = node; ancestor.Parent != null; ancestor = ancestor.Parent)
            if (ancestor.Parent.Get<RowList>() != null) node = ancestor;
        node.GetBelow(labels);
        var text = string.Join(' ', labels.Where(static label => label.IsLive).Select(static label => label.Text));
        return new([.. text.Where(static letter => !char.IsDigit(letter))]);
    }

    private static void WaitForAnimations(GameHost game, double seconds)
    {
        for (var remaining = seconds; remaining > 0; remaining -= FrameDuration)
        {
            game.Advance(FrameDuration, FrameDuration);
            Thread.Sleep(1); // gives the server time to reply, because it runs in real time
        }
    }

    private static bool IsQuitDialogOpen()
    {
        if (Scenes.Find("WindowSystemMessage") is not { IsLive: true } window) return false;
        return window.Get<WindowsSystemMessagesuUI>()!.TitleLabel.Text == SystemMessages.Quit.Title;
    }

    private static T PickRandom<T>(Random random, params ReadOnlySpan<T> items) => items[random.Next(items.Length)];

    // ---- other players on the same server ----

    private static ServerPlayer CreateOtherPlayer(int port, string nick)
    {
        var player = new ServerPlayer(port, nick, "secret77");
        player.Ask(Endpoints.CreateAccount, ("ni", nick), ("psw", player.Password)).GetAwaiter().GetResult();
        return player.SignIn().GetAwaiter().GetResult();
    }

    /// <summary>Sends the player a request that they can accept or refuse, and writes in the public chat.</summary>
    private static void SendMessages(ServerPlayer sender, Random random)
    {
        var noteText = PickRandom(random, NoteText.PrivateChatInvitation, NoteText.PlatoonInvitation, NoteText.JoinRequest);
        var playerName = UserSettings.Instance.PlayerName;
        var text = noteText.FormatText(sender.Nick);
        sender.Ask(Endpoints.SendNote, ("nickto", playerName), ("msgId", noteText.Code), ("msg", text)).GetAwaiter().GetResult();
        sender.Ask(Endpoints.AddGlobalChat, ("text", "hello")).GetAwaiter().GetResult();
    }
}
