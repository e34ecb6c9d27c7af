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
        BanManagerController controller = null!;
        var rules = new VisibilityRules();
        var rows = new RowList
        {
            CreateRow = () => ChatMessageRow.Build(() => controller),
            FillRow = (row, index) => row.Get<ChatMessageRow>()!.Show(controller, index),
        };
        var nameEntry = new TextEntry { MaxLength = TextRules.MaxNickLength };
        var reasonEntry = new TextEntry { MaxLength = 100 };
        var wordEntry = new TextEntry { MaxLength = 30 };
        var panel = Layout.StretchedRow().Gap(40).Pad(24).With(Frames.Window(), rules).Named("Moderation")
            .WithChildren(
                Layout.Column().Gap(14).Grow().WithChildren(
                    SocialElements.Heading(UiText.PublicChat),
                    ScrollViews.List(rows),
                    rules.ShowIf(() => controller.ActualBanItem != null,
                        Buttons.Primary(UiText.BanInChat, () => controller.OnClickBanInChat()))),
                Layout.Column().Gap(14).Width(FormWidth).WithChildren(
                    SocialElements.Heading(UiText.BanOnServer),
                    TextFields.LabelledField(UiText.Name, nameEntry, out _),
                    TextFields.LabelledField(UiText.Reason, reasonEntry, out _),
                    Buttons.Secondary(UiText.Ban, () => controller.BanUser()),
                    Layout.Text(out var resultLabel, Theme.Small, alignment: -1),
                    Frames.Divider(),
                    SocialElements.Heading(UiText.ForbiddenWord),
                    TextFields.Field(wordEntry, UiText.ForEveryoneOnline),
                    Buttons.Secondary(UiText.Send, () => controller.SendNewVulgarWord())));
        panel.Area.Stretch(Theme.ScreenMargin).OffsetHigh = new(-Theme.ScreenMargin, -Dialogs.ContentTop);
        var header = Dialogs.PageHeader(UiText.Moderation, () => controller.GoBack());
        var page = Pages.FadingPage("Moderator", out var animator, 0.92f, header, panel);
        controller = new()
        {
            Slide = animator,
            Rows = rows,
            BanUserID = nameEntry,
            Reason = reasonEntry,
            WordEntry = wordEntry,
            DisplayResult = ShowResult,
        };
        return page.With(controller);

        void ShowResult(Phrase? text, bool isSuccess)
        {
            resultLabel.Text = text ?? "";
            resultLabel.Color = isSuccess ? Theme.Good : Theme.Bad;
        }
    }

    [Resource("DynaUI/Windows/ReallyBanWindow")]
    internal static Node BuildBanConfirmation()
    {
        var title = Frames.Text("", Theme.Head, weight: FontWeight.Bold);
        var text = Dialogs.MessageText(UiText.BanInChatEffect);
        var window = new ReallyBanWindow { UserLogin = title, Reason = text.Get<Label>()! };
        var frame = Dialogs.Frame(IconSet.Shield, Theme.Bad, title,
            text,
            Layout.Space(4),
            Dialogs.AnswerButtons(
                Buttons.Answer(UiText.Cancel, ReallyBanWindow.CancelBan),
                Buttons.PrimaryAnswer(UiText.Ban, window.BanThisUser)));
        return Dialogs.ModalWindow("ReallyBanWindow", window, frame).WithChildren(Dialogs.CloseOnEscape(ReallyBanWindow.CancelBan));
    }

    private sealed class ChatMessageRow : Component
    {
        private readonly RoundedPanel _background = new() { Radius = 9 };
        private readonly BanMessageController _message = new()
        {
            UserName = Frames.Text("", alignment: -1, weight: FontWeight.SemiBold).WithEllipsis(),
            Content = Frames.Text("", color: Theme.MutedText, alignment: -1).WithEllipsis(),
        };
        private int _index;

        public static Node Build(Func<BanManagerController> controller)
        {
            var row = new ChatMessageRow();
            var node = Layout.Row().Gap(10).Pad(15, 0).With(row._background, row, row._message).Named("Said").WithChildren(
                Layout.Text(row._message.UserName).Width(NameWidth),
                Layout.Text(row._message.Content).Grow());
            return node.Clickable(() => controller().OnClick(row._index), Frames.HoverBackground(9));
        }

        public void Show(BanManagerController controller, int index)
        {
            _index = index;
            _message.SetInfo(PlayerName.EscapeMarkup(controller[index].Login), controller[index].Login, controller[index].Content);
            _background.ShowSelected(controller.ActualBanItem == controller[index]);
        }
    }
}
