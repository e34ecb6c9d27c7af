using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>
/// The page for moderators. It lists the messages of the public chat, and contains forms for banning players and forbidding words.
/// </summary>
internal static class ModerationScreen
{
    private const float FormWidth = 420, NameWidth = 240;

    public static Node Build()
    {
        BanManagerController tool = null!;
        var when = new VisibilityRules();
        var rows = new RowList
        {
            CreateRow = () => ChatLineRow.Build(() => tool),
            FillRow = (row, number) => row.Get<ChatLineRow>()!.Show(tool, number),
        };
        var name = new TextEntry { MaxLength = TextRules.LongestNick };
        var reason = new TextEntry { MaxLength = 100 };
        var word = new TextEntry { MaxLength = 30 };
        var panel = Kit.Columns().Gap(40).Pad(24).With(Frames.Window(), when).Named("Moderation").And(
            Kit.Column().Gap(14).Grow().And(
                SocialParts.Heading(Words.PublicChat),
                Scrolls.List(rows),
                when.If(() => tool.ActualBanItem != null,
                    Buttons.Main(Words.BanInChat, () => tool.OnClickBanInChat()))),
            Kit.Column().Gap(14).Width(FormWidth).And(
                SocialParts.Heading(Words.BanOnServer),
                Entries.Named(Words.Name, name, out _),
                Entries.Named(Words.Reason, reason, out _),
                Buttons.Secondary(Words.Ban, () => tool.BanUser()),
                Kit.Text(out var said, Theme.Small, side: -1),
                Frames.Rule(),
                SocialParts.Heading(Words.ForbiddenWord),
                Entries.Field(word, Words.ForAllOnline),
                Buttons.Secondary(Words.Send, () => tool.SendNewVulgarWord())));
        panel.Area.Stretch(Theme.ScreenMargin).OffsetHigh = new(-Theme.ScreenMargin, -Dialogs.BelowHeader);
        var head = Dialogs.Header(Words.Moderation, () => tool.GoBack());
        var page = Pages.Fading("Moderator", out var slide, 0.92f, head, panel);
        tool = new()
        {
            Slide = slide,
            Rows = rows,
            BanUserID = name,
            Reason = reason,
            Word = word,
            DisplayResult = Tell,
        };
        return page.With(tool);

        void Tell(Phrase? text, bool isGood)
        {
            said.Text = text ?? "";
            said.Color = isGood ? Theme.Good : Theme.Bad;
        }
    }

    [Resource("DynaUI/Windows/ReallyBanWindow")]
    internal static Node ConfirmBan()
    {
        var title = Frames.Text("", Theme.Head, weight: FontWeight.Bold);
        var says = Dialogs.MessageText(Words.BanInChatMeans);
        var window = new ReallyBanWindow { UserLogin = title, Reason = says.Get<Label>()! };
        var frame = Dialogs.Frame(IconSet.Shield, Theme.Bad, title,
            says,
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Answer(Words.Cancel, ReallyBanWindow.CancelBan),
                Buttons.MainAnswer(Words.Ban, window.BanThisUser)));
        return Dialogs.Modal("ReallyBanWindow", window, frame).And(Dialogs.CloseOnEscape(ReallyBanWindow.CancelBan));
    }

    private sealed class ChatLineRow : Component
    {
        private readonly RoundBox _background = new() { Radius = 9 };
        private readonly BanMessageController _line = new()
        {
            UserName = Frames.Text("", side: -1, weight: FontWeight.SemiBold).WithEllipsis(),
            Content = Frames.Text("", color: Theme.Soft, side: -1).WithEllipsis(),
        };
        private int _number;

        public static Node Build(Func<BanManagerController> tool)
        {
            var row = new ChatLineRow();
            var node = Kit.Row().Gap(10).Pad(15, 0).With(row._background, row, row._line).Named("Said").And(
                Kit.Text(row._line.UserName).Width(NameWidth),
                Kit.Text(row._line.Content).Grow());
            return node.Clickable(() => tool().OnClick(row._number), Frames.HoverBackground(9));
        }

        public void Show(BanManagerController tool, int number)
        {
            _number = number;
            _line.SetInfo(PlayerName.EscapeMarkup(tool[number].Login), tool[number].Login, tool[number].Content);
            _background.ShowSelected(tool.ActualBanItem == tool[number]);
        }
    }
}
