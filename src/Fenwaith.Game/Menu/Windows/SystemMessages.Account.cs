using static Fenwaith.Game.MessageTopic;

namespace Fenwaith.Game;

// Messages about the player's name, password and email.
public static partial class SystemMessages
{
    private static readonly Phrase _yes = new("Yes", "Да"), _no = new("No", "Нет");

    private const int MaxCodeLength = 20; // longer than any code, because players may also copy spaces around the code

    private static readonly MessageFieldSettings
        _newNickField = new(new("New name: 3 to 12 letters or numbers", "Новое имя: от 3 до 12 латинских букв или цифр"), TextRules.MaxNickLength),
        _emailField = new(new("Your email", "Ваша почта"), TextRules.MaxMailLength),
        _passwordField = new(UiText.Password, TextRules.MaxPasswordLength, IsMasked: true),
        _newPasswordField = new(new("New password: 5 to 20 letters or numbers", "Новый пароль: от 5 до 20 букв или цифр"), TextRules.MaxPasswordLength, IsMasked: true),
        _codeField = new(new("Code from the email", "Код из письма"), MaxCodeLength);

    public static readonly SystemMessage FreeNick = new(Person, new("Choose your name", "Выберите имя"),
        new("The first change is free.", "В первый раз это бесплатно."), new("Use this name", "Взять это имя"), UiText.NotNow, _newNickField);
    public static readonly SystemMessage SendAccountInfo = new(Mail, new("Protect your account", "Защитите аккаунт"),
        new("If you ever forget your password, we'll email you a code.", "Если забудете пароль, мы пришлём код на эту почту."), UiText.Save, UiText.NotNow, _emailField);
    public static readonly SystemMessage ForgotPassword = new(Mail, UiText.ForgotPassword,
        new("Enter your account's email address, and we'll send you a code.", "Введите почту этого аккаунта, и мы пришлём код."), new("Send", "Отправить"), UiText.NotNow, _emailField);
    public static readonly SystemMessage CodeSent = new(Mail, new("Check your email", "Проверьте почту"),
        new("Enter the code we sent you, and choose a new password.", "Введите код из письма и придумайте новый пароль."), UiText.SignIn, UiText.NotNow, _codeField, _newPasswordField);
    public static readonly SystemMessage TooManyEmails = new(Problem, new("Code not sent", "Код не отправлен"),
        new("Too many attempts. Enter the last code we sent you, or try again in an hour.", "Слишком много попыток. Введите последний полученный код или попробуйте через час."), new("Enter the code", "Ввести код"), UiText.NotNow);
    public static readonly SystemMessage TooManyTries = new(Problem, new("Too many attempts", "Слишком много попыток"),
        new("Please wait a minute, then try again.", "Подождите минуту и попробуйте снова."), UiText.Ok);
    public static readonly SystemMessage NameTaken = new(Person, new("This name is taken", "Это имя занято"),
        new("On this server, your name is now {1}. Your progress is safe. If the account {0} is yours too, sign in with its password.",
            "Теперь на этом сервере ваше имя — {1}, весь прогресс сохранён. Если аккаунт {0} тоже ваш, введите его пароль."), UiText.SignIn, new("Continue", "Продолжить"), _passwordField);
    public static readonly SystemMessage NoPasswordYet = new(Person, new("Choose a password first", "Сначала придумайте пароль"),
        new("Without a password, you may lose the account {0}.", "Без пароля можно потерять аккаунт {0}."), UiText.Save, new("Leave anyway", "Всё равно уйти"), _newPasswordField, RunsActionOnNo: true);
    public static readonly SystemMessage ConfirmNick = new(Person, new("Use this name?", "Взять это имя?"),
        new("{0}", "{0}"), _yes, _no);
    public static readonly SystemMessage DuplicateAccount = new(Person, new("This email is already registered", "Эта почта уже используется"),
        new("Do you want to create another account?", "Создать ещё один аккаунт?"), _yes, _no);
    public static readonly SystemMessage EmailSaved = new(Good, new("Email saved", "Почта сохранена"),
        new("If you ever forget your password, we'll email you a code.", "Если забудете пароль, мы пришлём код на эту почту."), ClosesAutomatically: true);
    public static readonly SystemMessage PasswordNotSent = new(Problem, new("Code not sent", "Код не отправлен"),
        new("The name and email don't match. Please check both.", "Аккаунта с таким именем и почтой нет. Проверьте данные."), UiText.Ok);
    public static readonly SystemMessage PlayingElsewhere = new(Person, new("You're signed in on another computer", "Вы вошли на другом компьютере"),
        new("Continue here? You'll be signed out on the other computer.", "Продолжить здесь? На другом компьютере игра прервётся."), new("Play here", "Играть здесь"), UiText.NotNow);
    public static readonly SystemMessage PasswordChanged = new(Person, new("Your password has changed", "Пароль изменён"),
        new("Please sign in with your new password for this server.", "Войдите на этот сервер с новым паролем."), UiText.SignIn, UiText.ForgotPassword, _passwordField, RunsActionOnNo: true);
    public static readonly SystemMessage IsBanned = new(Problem, new("This account is banned", "Аккаунт заблокирован"),
        new("You were banned for breaking the rules.", "Причина — нарушение правил."), new("Quit", "Выйти"));

    // Errors in text fields
    public static readonly Phrase WrongCode = new("This code is wrong or has expired. Check it, or request a new one.", "Код неверный или устарел. Проверьте его или запросите новый.");
    public static readonly Phrase IncorrectNick = new("Please use 3 to 12 Latin letters or numbers, and no rude words.", "Нужно от 3 до 12 латинских букв или цифр, без грубостей.");
    public static readonly Phrase NickExists = new("This name is taken. Please try another one.", "Это имя уже занято. Попробуйте другое.");
    public static readonly Phrase IncorrectEmail = new("This email address isn't valid. Please check it.", "Неверный адрес почты. Проверьте его.");
}
