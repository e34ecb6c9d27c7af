using static Fenwaith.Game.MessageTopic;

namespace Fenwaith.Game;

// Messages about accounts at external services.
public static partial class SystemMessages
{
    private static readonly Phrase _connect = new("Connect", "Привязать");
    private static readonly Phrase _accountNotConnected = new("Account not connected", "Не удалось привязать аккаунт");

    public static readonly SystemMessage SocialOffer = new(Person, new("Play on any computer", "Играйте на любом компьютере"),
        new("Sign in once in your browser to keep your progress safe.", "Войдите один раз через браузер, и прогресс сохранится."), new("Open the browser", "Открыть браузер"), UiText.NotNow);
    public static readonly SystemMessage SocialConnecting = new(Waiting, new("Continue in your browser", "Продолжите в браузере"),
        new("Finish signing in, then come back to the game.", "Войдите в аккаунт и возвращайтесь в игру."), NoLabel: UiText.Cancel);
    public static readonly SystemMessage SignInFailed = new(Problem, new("Sign-in failed", "Войти не удалось"),
        new("{0}", "{0}"), UiText.Ok);
    public static readonly SystemMessage NoSuchAccount = new(Person, new("Account not connected yet", "Аккаунт ещё не привязан"),
        new("No one uses this account in the game yet. Do you want to connect it to your progress?", "С этим аккаунтом ещё никто не играет. Привязать к нему ваш прогресс?"), _connect, UiText.NotNow);
    public static readonly SystemMessage SocialAccountConnected = new(Good, new("Account connected", "Аккаунт привязан"),
        new("Use this account to sign in on any computer.", "С этим аккаунтом можно войти на любом компьютере."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialConnectionFailed = new(Problem, _accountNotConnected,
        new("Please try again.", "Попробуйте ещё раз."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialAccountTaken = new(Problem, _accountNotConnected,
        new("This account belongs to another player.", "Этот аккаунт привязан к другому игроку."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialOwnerFound = new(Person, new("Account already connected", "Этот аккаунт уже привязан"),
        new("This account belongs to {0}. Sign in as {0}?", "Это аккаунт игрока {0}. Войти под этим именем?"), UiText.SignIn, UiText.NotNow);
    public static readonly SystemMessage SocialReplacement = new(Question, new("Connect another account?", "Привязать другой аккаунт?"),
        new("The new account will replace the one connected now.", "Новый аккаунт заменит привязанный сейчас."), _connect, UiText.NotNow);

    // Reasons why signing in has failed
    public static readonly Phrase NoBrowser = new("Your browser didn't open. Please choose a default browser in your system settings.", "Браузер не открылся. Выберите браузер по умолчанию в настройках системы.");
    public static readonly Phrase BrowserTimedOut = new("Signing in took too long. Please try again.", "Время на вход истекло. Попробуйте ещё раз.");
    public static readonly Phrase SignInNotConfirmed = new("Your sign-in wasn't confirmed. Please try again.", "Вход не подтверждён. Попробуйте ещё раз.");
    public static readonly Phrase ServiceUnavailable = new("Service unavailable. Please try again later.", "Сервис недоступен. Попробуйте позже.");
}
