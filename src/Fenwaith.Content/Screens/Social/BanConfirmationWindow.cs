namespace Fenwaith.Content;

/// <summary>The window that asks a moderator for confirmation before a player is banned.</summary>
internal static class BanConfirmationWindow
{
    [Resource("DynaUI/Windows/ReallyBanWindow")]
    internal static Node Build()
    {
        var title = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold);
        var text = Dialogs.BuildMessageText(UiText.BanInChatEffect);
        var window = new ReallyBanWindow { QuestionLabel = title, EffectLabel = text.Get<Label>()! };
        var frame = Dialogs.BuildFrame(IconSet.Shield, Theme.DangerColor, title,
            text,
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Cancel, ReallyBanWindow.CancelBan),
                Buttons.BuildPrimaryAnswerButton(UiText.Ban, window.BanThisUser)));
        return Dialogs.BuildModalWindow("ReallyBanWindow", window, frame).WithChildren(Dialogs.BuildEscapeButton(ReallyBanWindow.CancelBan));
    }
}
