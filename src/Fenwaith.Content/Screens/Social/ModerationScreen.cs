using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>A plain tool: what is said in the public chat, and what can be done about it.</summary>
internal static class ModerationScreen
{
    private const float FormWidth = 420, NameWidth = 240;

    public static Node Build()
    {
        BanManagerController tool = null!;
        var (when, said, name, reason, word) = (new ShownWhile(), Frames.Text("", Theme.Small, side: -1), new TextEntry { MaxLength = TextRules.LongestNick }, new TextEntry { MaxLength = 100 }, new TextEntry { MaxLength = 30 });
        var rows = new RowList { Make = () => SaidRow.Make(() => tool), Fill = (row, number) => row.Get<SaidRow>()!.Show(tool, number) };
        var panel = new Node("Moderation") { new Engine.Stack { IsRow = true, Gap = 40, Pad = new(24, 24) }, Frames.Window(), when }.And(
            Kit.Column(SocialParts.Heading(Words.PublicChat), Scrolls.List(rows), when.If(() => tool.ActualBanItem != null, Buttons.Main(Words.BanInChat, () => tool.BanInChat()))).Gap(14).Grow(),
            Kit.Column(
                SocialParts.Heading(Words.BanOnServer), Entries.Named(Words.Name, name, out _), Entries.Named(Words.Reason, reason, out _), Buttons.Quiet(Words.Ban, () => tool.BanUser()), Kit.Text(said), Frames.Rule(),
                SocialParts.Heading(Words.ForbiddenWord), Entries.Field(word, Words.ForAllOnline), Buttons.Quiet(Words.Send, () => tool.SendNewVulgarWord())).Gap(14).Wide(FormWidth));
        panel.Area.Stretch(Theme.ScreenMargin).OffsetHigh = new(-Theme.ScreenMargin, -108);
        var page = Pages.Fading("Moderator", out var slide, 0.92f, Dialogs.Head(Words.Moderation, () => tool.GoBack()), panel);
        return page.With(tool = new()
        {
            Slide = slide, Rows = rows, BanUserID = name, Reason = reason, Word = word, Tell = (text, isGood) => (said.Text, said.Color) = (text ?? "", isGood ? Theme.Good : Theme.Bad),
        });
    }

    [Resource("DynaUI/Windows/ReallyBanWindow")]
    internal static Node ReallyBan()
    {
        var (title, says) = (Frames.Text("", Theme.Head, weight: FontWeight.Bold), Dialogs.Says(Words.BanInChatMeans));
        var window = new ReallyBanWindow { UserLogin = title, Reason = says.Get<Label>()! };
        return Dialogs.Over("ReallyBanWindow", window, Dialogs.Frame(Signs.Shield, Theme.Bad, title, says, Kit.Space(4), Dialogs.Answers(
            Buttons.Quiet(Words.Cancel, ReallyBanWindow.CancelBan, height: Buttons.AnswerHeight), Buttons.Main(Words.Ban, window.BanThisUser, height: Buttons.AnswerHeight))))
            .And(Dialogs.Escape(ReallyBanWindow.CancelBan));
    }

    private sealed class SaidRow : Component
    {
        private readonly Plate _ground = new() { Radius = 9 };
        private readonly BanMessageController _line = new() { UserName = Frames.Text("", side: -1, weight: FontWeight.SemiBold), Content = Frames.Text("", color: Theme.Soft, side: -1) };
        private int _number;

        public static Node Make(Func<BanManagerController> tool)
        {
            var row = new SaidRow();
            var (name, text) = (row._line.UserName, row._line.Content);
            (name.Fit, text.Fit) = (TextFit.Cut, TextFit.Cut);
            return Kit.Row(Kit.Text(name).Wide(NameWidth), Kit.Text(text).Grow()).Gap(10).Pad(15, 0)
                .With(row._ground, row, row._line).Press(() => tool().OnClick(row._number), Frames.Bare(9)).Named("Said");
        }

        public void Show(BanManagerController tool, int number)
        {
            _number = number;
            _line.SetInfo(PlayerName.Shown(tool[number].Login), tool[number].Login, tool[number].Content);
            _ground.ShowChosen(tool.ActualBanItem == tool[number]);
        }
    }
}
