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
    private const double Frame = 1 / 30.0;
    private const int Neighbours = 12, SecondsBetweenLetters = 30;

    private static readonly int[] _vehicles = [.. Tanks.ForPlayers.Select(static tank => tank.GetTankID())];

    private static readonly Dictionary<string, Action<Random>[]> _actionsByPage = new()
    {
        ["garage"] =
        [
            static _ => TankSelectorController.Instance!.ShowPanel(),
            static chance => PanelSelectorInfouUI.Instance!.ShowInGarage(_vehicles[chance.Next(_vehicles.Length)]),
            static chance => TankViewerControlleruUI.Instance!.ShowTank(_vehicles[chance.Next(_vehicles.Length)]),
            static chance =>
                UpgradeuUI.Instance!.Open(PossessionsSnapshot.Kinds[chance.Next(PossessionsSnapshot.Kinds.Length)]),
            static chance => BoosterSlotPaneluUI.Instance!.Open((SlotId)chance.Next(1, 5)),
            static _ => VehicleInfoDynauUI.Instance!.ShowPanel(),
        ],
        ["shop"] = [static chance => ShopPanelController.Instance!.Open((ShoppingEnum)chance.Next(5))],
        ["messages"] =
        [
            static chance => ChatPanelController.Instatce!.Open(Among(chance,
                ActualChatPanel.Public, ActualChatPanel.Private, ActualChatPanel.Platoon, ActualChatPanel.Notification)),
        ],
        ["clans"] =
        [
            static chance => ChatPanelController.Instatce!.Open(Among(chance,
                ActualChatPanel.Clan, ActualChatPanel.BrigadeBattle, ActualChatPanel.Notification)),
            static _ => Registry<BrigadeStatistics>.Newest!.ShowPanel(),
        ],
    };

    private readonly List<string> _faults = [], _deaf = [];
    private int _clicks, _repeats, _errors;

    public override void Run(Report report)
    {
        foreach (var (ground, pages) in _actionsByPage)
        {
            _clicks = 0;
            _repeats = 0;
            _faults.Clear();
            _deaf.Clear();
            Play(pages);
            report.Add($"{ground}-double-clicks", _clicks, "times");
            report.Add($"{ground}-done-again", _repeats, "times");
            report.Add($"{ground}-unasked", _faults.Count, "times");
            report.Add($"{ground}-first-click-lost", _deaf.Count, "times");
            foreach (var fault in _faults.Concat(_deaf).Distinct().Take(12)) Console.Error.WriteLine(fault);
        }
        report.Add("errors", _errors, "lines");
    }

    private void Play(Action<Random>[] pages)
    {
        var (chance, folder) = (new Random(1), Directory.CreateTempSubdirectory("double-clicks-"));
        using (var server = new ServerHost(new() { Folder = folder.FullName, AllowsAnyName = true, Log = static _ => { } }))
        using (var game = Open(server.Port))
        {
            ServerPlayer[] others =
                [.. Enumerable.Range(0, Neighbours).Select(number => Join(server.Port, $"Other{number}"))];
            WaitForAnimations(game, 8);
            UserManager.Instance.SetStartBalance(2 * ClanManager.CoinCount, 10_000);
            ClanManager.CreateClan("Double Clicks", "DC", static _ => { });
            foreach (var other in others) UserRelations.AddFriend(other.Nick);
            var (end, letters) = (Clock.SinceStart + Setting("MINUTES", 10) * 60, 0.0);
            while (Clock.SinceStart < end)
            {
                if (Clock.SinceStart > letters)
                {
                    letters = Clock.SinceStart + SecondsBetweenLetters;
                    UserManager.Instance.SetStartBalance(ClanManager.CoinCount, 10_000);
                    foreach (var other in others) Write(other, chance);
                    NotificationController.GetNotification();
                }
                if (Scenes.Name != AppConstant.SceneMainMenu) AppManager.LoadMenuScene();
                else if (AsksToQuit()) game.Press(Key.Escape);
                else if (chance.Next(4) == 0) pages[chance.Next(pages.Length)](chance);
                WaitForAnimations(game, 1.2);
                game.Release(Key.Escape);
                if (Scenes.Name == AppConstant.SceneMainMenu && !AsksToQuit()) ClickTwice(game, chance);
            }
        }
        folder.Delete(recursive: true);
    }

    private GameHost Open(int port)
    {
        var game = GameHost.Start(new GameOptions
        {
            Content = WholeGame.Content,
            Seed = 1,
            Options = new() { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{port}") },
        });
        Log.LineWritten += (text, _, kind) =>
        {
            if (kind is not (LogKind.Error or LogKind.Exception)) return;
            _errors++;
            Console.Error.WriteLine(text);
        };
        ExternalServices.Store = new TrialStore();
        ExternalServices.Videos = new TrialVideos();
        App.Browser = static _ => { };
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        UserSettings.Instance.HelpHand = 0;
        Scenes.Load(AppConstant.SceneMainMenu);
        return game;
    }

    private void ClickTwice(GameHost game, Random chance)
    {
        var buttons = new List<Button>();
        Scenes.Root.GetBelow(buttons);
        buttons.RemoveAll(static button => !Widgets.IsReachable(button));
        if (buttons.Count == 0) return;
        var first = buttons[chance.Next(buttons.Count)];
        game.MovePointer((first.Node.Area.Corner(0) + first.Node.Area.Corner(2)) / 2);
        WaitForAnimations(game, 0.2);
        if (Widgets.ButtonAt(Controls.Pointer, out _) is not { Clicked: not null } pointed) return;
        var (name, about) = (pointed.Node.ToString(), DescribeButton(pointed));
        _clicks++;
        if (!Acts(game, pointed) && Widgets.ButtonAt(Controls.Pointer, out _) == pointed)
            _deaf.Add($"{name} \"{about}\" did nothing");
        WaitForAnimations(game, 0.05 + chance.NextDouble() * 0.6);

        var (golds, coins) = (UserManager.Instance.Golds, UserManager.Instance.Coins);
        if (Widgets.ButtonAt(Controls.Pointer, out _) is not { Clicked: not null } second)
        {
            Click(game);
            return;
        }
        var then = DescribeButton(second);
        if (!Acts(game, second)) return;
        _repeats++;
        // Double-clicking a back button may go back two pages.
        var isLeaving = pointed.Key == Key.Escape && second.Key == Key.Escape;
        if ((second != pointed || about != then) && !isLeaving)
            _faults.Add($"{name} \"{about}\", then {second.Node} \"{then}\"");
        if (UserManager.Instance.Golds < golds || UserManager.Instance.Coins < coins)
            _faults.Add($"{name} \"{about}\" was paid twice");
    }

    /// <returns>Whether the click triggered the button.</returns>
    private static bool Acts(GameHost game, Button button)
    {
        var acts = false;
        button.Clicked += Note;
        Click(game);
        button.Clicked -= Note;
        return acts;

        void Note() => acts = true;
    }

    private static void Click(GameHost game)
    {
        game.PressPointer();
        game.Advance(2 * Frame, Frame);
        game.ReleasePointer();
        game.Advance(Frame, Frame);
    }

    /// <summary>
    /// The text on a button, or in the list row that contains it. Digits are left out, because they may change at any time.
    /// </summary>
    private static string DescribeButton(Button button)
    {
        var (labels, node) = (new List<Label>(), button.Node);
        for (var above = node; above.Parent != null; above = above.Parent)
            if (above.Parent.Get<RowList>() != null) node = above;
        node.GetBelow(labels);
        var words = string.Join(' ', labels.Where(static label => label.IsLive).Select(static label => label.Text));
        return new([.. words.Where(static letter => !char.IsDigit(letter))]);
    }

    private static void WaitForAnimations(GameHost game, double seconds)
    {
        for (var left = seconds; left > 0; left -= Frame)
        {
            game.Advance(Frame, Frame);
            Thread.Sleep(1); // the server answers in real time
        }
    }

    private static bool AsksToQuit()
    {
        if (Scenes.Find("WindowSystemMessage") is not { IsLive: true } window) return false;
        return window.Get<WindowsSystemMessagesuUI>()!.TitleLabel.Text == SystemMessages.Quit.Title;
    }

    private static T Among<T>(Random chance, params ReadOnlySpan<T> all) => all[chance.Next(all.Length)];

    // ---- other players on the same server ----

    private static ServerPlayer Join(int port, string nick)
    {
        var player = new ServerPlayer(port, nick, "secret77");
        player.Ask(Scripts.CreateAccount, ("ni", nick), ("psw", player.Password)).GetAwaiter().GetResult();
        return player.SignIn().GetAwaiter().GetResult();
    }

    /// <summary>Sends the player a request that they can accept or refuse, and writes in the public chat.</summary>
    private static void Write(ServerPlayer other, Random chance)
    {
        var note = Among(chance, NoteText.WantsToTalk, NoteText.WantsPlatoon, NoteText.WantsToJoin);
        var player = UserSettings.Instance.PlayerName;
        var text = note.With(other.Nick);
        other.Ask(Scripts.PostUserMessage, ("nickto", player), ("msgId", note.Code), ("msg", text)).GetAwaiter().GetResult();
        other.Ask(Scripts.AddGlobalChat, ("text", "hello")).GetAwaiter().GetResult();
    }
}
