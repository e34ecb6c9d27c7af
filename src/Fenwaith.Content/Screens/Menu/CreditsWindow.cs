namespace Fenwaith.Content;

/// <summary>The window with the credits for third-party work, as the licences require.</summary>
public static class CreditsWindow
{
    private static readonly (Phrase What, string Who)[] _credits =
    [
        (Words.CreditGraphics, "raylib · Ramon Santamaria\nRaylib-cs"),
        (Words.CreditPhysics, "Jitter Physics 2 · Thorben Linneweber"),
        (Words.CreditNet, "LiteNetLib · Ruslan Pyrch\nDapper · SQLite · Npgsql"),
        (Words.CreditFont, "Inter · Rasmus Andersson"),
        (Words.CreditVoices, "Flite · Carnegie Mellon University\nfestvox-ru · Nickolay V. Shmyrev\neSpeak NG"),
    ];

    [Resource("DynaUI/Windows/WindowCredits")]
    internal static Node Build()
    {
        var message = Dialogs.Message("WindowCredits", controller: null, IconSet.Star, Theme.Action, Words.Credits,
            Kit.Column([.. _credits.Select(static row => Line(row.What, row.Who))]).Gap(16),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Answer(Words.Licenses, WindowManager.ShowWindowLicenses),
                Buttons.MainAnswer(Words.Ok, WindowManager.HideWindowCredits)));
        return message.And(Dialogs.CloseOnEscape(WindowManager.HideWindowCredits));
    }

    private static Node Line(Phrase what, string who) => Kit.Row().Gap(20).CrossAlign(-1).And(
        Kit.Text(what, Theme.Small, Theme.Faint).Width(190),
        Kit.Lines(Phrase.Untranslated(who), Theme.Small).Grow());
}
