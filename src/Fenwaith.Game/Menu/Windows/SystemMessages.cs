using Fenwaith.Net;
using static Fenwaith.Game.MessageTone;

namespace Fenwaith.Game;

/// <summary>All messages that the main menu can show in its message window.</summary>
public static class SystemMessages
{
    private static readonly Phrase _yes = new("Yes", "Да"), _no = new("No", "Нет"), _notNow = UiText.NotNow, _cancel = UiText.Cancel;
    private static readonly Phrase _goToShop = new("Go to the shop", "В магазин");
    private static readonly Phrase _connect = new("Connect", "Привязать");
    private static readonly Phrase _accountNotConnected = new("Account not connected", "Не удалось привязать аккаунт");

    private const int MaxCodeLength = 20; // longer than any code, because players may also copy spaces around the code

    private static readonly MessageFieldSettings
        _newNickField = new(new("New name: 3 to 12 letters or numbers", "Новое имя: от 3 до 12 латинских букв или цифр"), TextRules.MaxNickLength),
        _emailField = new(new("Your email", "Ваша почта"), TextRules.MaxMailLength),
        _passwordField = new(UiText.Password, TextRules.MaxPasswordLength, IsMasked: true),
        _newPasswordField = new(new("New password: 5 to 20 letters or numbers", "Новый пароль: от 5 до 20 букв или цифр"), TextRules.MaxPasswordLength, IsMasked: true),
        _codeField = new(new("Code from the email", "Код из письма"), MaxCodeLength),
        _addressField = new(new("Address", "Адрес"), MaxLength: 0);

    // Account
    public static readonly SystemMessage FreeNick = new(Person, new("Choose your name", "Выберите имя"),
        new("The first change is free.", "В первый раз это бесплатно."), new("Use this name", "Взять это имя"), _notNow, _newNickField);
    public static readonly SystemMessage SendAccountInfo = new(Mail, new("Protect your account", "Защитите аккаунт"),
        new("If you ever forget your password, we'll email you a code.", "Если забудете пароль, мы пришлём код на эту почту."), UiText.Save, _notNow, _emailField);
    public static readonly SystemMessage ForgotPassword = new(Mail, UiText.ForgotPassword,
        new("Enter your account's email address, and we'll send you a code.", "Введите почту этого аккаунта, и мы пришлём код."), new("Send", "Отправить"), _notNow, _emailField);
    public static readonly SystemMessage CodeSent = new(Mail, new("Check your email", "Проверьте почту"),
        new("Enter the code we sent you, and choose a new password.", "Введите код из письма и придумайте новый пароль."), UiText.SignIn, _notNow, _codeField, _newPasswordField);
    public static readonly SystemMessage TooManyEmails = new(Problem, new("Code not sent", "Код не отправлен"),
        new("Too many attempts. Enter the last code we sent you, or try again in an hour.", "Слишком много попыток. Введите последний полученный код или попробуйте через час."), new("Enter the code", "Ввести код"), _notNow);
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
        new("Continue here? You'll be signed out on the other computer.", "Продолжить здесь? На другом компьютере игра прервётся."), new("Play here", "Играть здесь"), _notNow);
    public static readonly SystemMessage PasswordChanged = new(Person, new("Your password has changed", "Пароль изменён"),
        new("Please sign in with your new password for this server.", "Войдите на этот сервер с новым паролем."), UiText.SignIn, UiText.ForgotPassword, _passwordField, RunsActionOnNo: true);
    public static readonly SystemMessage IsBanned = new(Problem, new("This account is banned", "Аккаунт заблокирован"),
        new("You were banned for breaking the rules.", "Причина — нарушение правил."), new("Quit", "Выйти"));

    // Errors in text fields
    public static readonly Phrase WrongCode = new("This code is wrong or has expired. Check it, or request a new one.", "Код неверный или устарел. Проверьте его или запросите новый.");
    public static readonly Phrase IncorrectNick = new("Please use 3 to 12 Latin letters or numbers, and no rude words.", "Нужно от 3 до 12 латинских букв или цифр, без грубостей.");
    public static readonly Phrase NickExists = new("This name is taken. Please try another one.", "Это имя уже занято. Попробуйте другое.");
    public static readonly Phrase IncorrectEmail = new("This email address isn't valid. Please check it.", "Неверный адрес почты. Проверьте его.");

    // Connection to the server
    public static readonly SystemMessage Connecting = new(Waiting, new("Connecting", "Подключаемся"),
        new("This may take a moment.", "Это займёт несколько секунд."), NoLabel: _cancel);
    public static readonly SystemMessage ConnectionFailed = new(Problem, UiText.NoConnection,
        new("The server isn't responding. Please try again later.", "Сервер не отвечает. Попробуйте позже."), UiText.Ok);
    public static readonly SystemMessage UnknownServer = new(Problem, new("Server not verified", "Сервер не подтверждён"),
        new("The server couldn't prove its identity, so you aren't signed in. Ask the host for the --trust option, and restart the game with it. "
            + "If the server doesn't need this option, check your computer's date.",
            "Сервер не смог подтвердить свою подлинность, поэтому вход не выполнен. Узнайте у хозяина сервера параметр --trust и перезапустите игру с ним. "
            + "Если серверу этот параметр не нужен, проверьте дату на компьютере."), UiText.Ok);
    public static readonly SystemMessage ConnectionProblem = new(Problem, UiText.NoConnection,
        new("You can keep playing. Everything you earn is saved.", "Можно играть дальше. Всё заработанное сохранится."), UiText.Ok);
    public static readonly SystemMessage GameOutdated = new(Info, new("New version available", "Вышла новая версия"),
        new("Please update the game to play with others.", "Обновите игру, чтобы играть вместе с другими."), new("Update", "Обновить"), _notNow);
    public static readonly SystemMessage DifferentNetVersion = new(Info, new("Clans aren't available here", "Кланы здесь недоступны"),
        new("This server runs a different version of the game.", "На этом сервере другая версия игры."), UiText.Ok);

    // Links to web pages
    public static readonly SystemMessage NoSuchPage = new(Info, new("Not available yet", "Пока недоступно"),
        new("This page doesn't exist yet.", "Этой страницы пока нет."), UiText.Ok);
    public static readonly SystemMessage LinkNotOpened = new(Problem, new("The link didn't open", "Ссылка не открылась"),
        new("Your computer has no program to open this link. You can copy the address.", "На компьютере нет программы для этой ссылки. Адрес можно скопировать."), UiText.Ok, Entry: _addressField);

    // Accounts at external services
    public static readonly SystemMessage SocialOffer = new(Person, new("Play on any computer", "Играйте на любом компьютере"),
        new("Sign in once in your browser to keep your progress safe.", "Войдите один раз через браузер, и прогресс сохранится."), new("Open the browser", "Открыть браузер"), _notNow);
    public static readonly SystemMessage SocialConnecting = new(Waiting, new("Continue in your browser", "Продолжите в браузере"),
        new("Finish signing in, then come back to the game.", "Войдите в аккаунт и возвращайтесь в игру."), NoLabel: _cancel);
    public static readonly SystemMessage SignInFailed = new(Problem, new("Sign-in failed", "Войти не удалось"),
        new("{0}", "{0}"), UiText.Ok);
    public static readonly SystemMessage NoSuchAccount = new(Person, new("Account not connected yet", "Аккаунт ещё не привязан"),
        new("No one uses this account in the game yet. Do you want to connect it to your progress?", "С этим аккаунтом ещё никто не играет. Привязать к нему ваш прогресс?"), _connect, _notNow);
    public static readonly SystemMessage SocialAccountConnected = new(Good, new("Account connected", "Аккаунт привязан"),
        new("Use this account to sign in on any computer.", "С этим аккаунтом можно войти на любом компьютере."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialConnectionFailed = new(Problem, _accountNotConnected,
        new("Please try again.", "Попробуйте ещё раз."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialAccountTaken = new(Problem, _accountNotConnected,
        new("This account belongs to another player.", "Этот аккаунт привязан к другому игроку."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialOwnerFound = new(Person, new("Account already connected", "Этот аккаунт уже привязан"),
        new("This account belongs to {0}. Sign in as {0}?", "Это аккаунт игрока {0}. Войти под этим именем?"), UiText.SignIn, _notNow);
    public static readonly SystemMessage SocialReplacement = new(Question, new("Connect another account?", "Привязать другой аккаунт?"),
        new("The new account will replace the one connected now.", "Новый аккаунт заменит привязанный сейчас."), _connect, _notNow);

    // Reasons why signing in has failed
    public static readonly Phrase NoBrowser = new("Your browser didn't open. Please choose a default browser in your system settings.", "Браузер не открылся. Выберите браузер по умолчанию в настройках системы.");
    public static readonly Phrase BrowserTimedOut = new("Signing in took too long. Please try again.", "Время на вход истекло. Попробуйте ещё раз.");
    public static readonly Phrase SignInNotConfirmed = new("Your sign-in wasn't confirmed. Please try again.", "Вход не подтверждён. Попробуйте ещё раз.");
    public static readonly Phrase ServiceUnavailable = new("Service unavailable. Please try again later.", "Сервис недоступен. Попробуйте позже.");

    // Vehicles and money
    public static readonly SystemMessage RatingInfo = new(Info, new("Rating", "Рейтинг"),
        new("A vehicle's rating grows with its tier and with each upgrade. A higher rating unlocks stronger boosters for that vehicle.", "Рейтинг машины растёт с её уровнем и с каждым улучшением. Чем выше рейтинг, тем мощнее доступные усилители."), UiText.Ok);
    public static readonly SystemMessage NoWeapon = new(MessageTone.Weapon, new("No cannon", "Нет пушки"),
        new("This vehicle has no cannon. Do you want to fight without one?", "У этой машины нет пушки. Всё равно начать бой?"), new("Choose a cannon", "Выбрать пушку"), new("Fight anyway", "В бой без пушки"), RunsActionOnNo: true);
    public static readonly SystemMessage WeaponInUse = new(MessageTone.Weapon, new("Move the cannon?", "Переставить пушку?"),
        new("Your {0} will be left without a cannon.", "Ваша машина {0} останется без пушки."), new("Move it", "Переставить"), new("Leave it", "Оставить"));
    public static readonly SystemMessage NotEnoughGold = new(Problem, new("Not enough gold", "Не хватает золота"),
        new("You can get more in the shop.", "Золото можно купить в магазине."), UiText.TopUp, _notNow);
    public static readonly SystemMessage NotEnoughCoins = new(Problem, new("Not enough coins", "Не хватает монет"),
        new("Earn more in battle, or get some in the shop.", "Заработайте их в бою или купите в магазине."), _goToShop, _notNow);
    public static readonly SystemMessage ExchangeAll = new(Money, new("Exchange all your gold?", "Обменять всё золото?"),
        new("You'll get {0} coins and have no gold left.", "Вы получите {0} монет. Золота не останется."), new("Exchange", "Обменять"), new("Keep it", "Оставить"));
    public static readonly SystemMessage PurchaseFailed = new(Problem, new("Nothing was bought", "Покупка не состоялась"),
        new("The store isn't responding. You haven't been charged. Please try again later.", "Магазин не отвечает. Деньги не списаны. Попробуйте позже."), UiText.Ok);
    public static readonly SystemMessage NothingToRestore = new(Good, new("Nothing is missing", "Всё на месте"),
        new("You already have all the vehicles you've bought.", "Все купленные машины уже у вас."), UiText.Ok);
    public static readonly SystemMessage BuyPremium = new(Premium, new("Earn more coins", "Зарабатывайте больше"),
        UiText.PremiumDescription, _goToShop, _notNow);
    public static readonly SystemMessage BuyElite = new(Premium, new("Elite vehicles", "Элитные машины"),
        new("Fully upgraded, with the strongest armor in their tier.", "Все улучшения и самая прочная броня на своём уровне."), _goToShop, _notNow);

    public static readonly SystemMessage Promotion = new(Gift, new("{0}", "{0}"),
        new("This is another one of our games. Would you like to take a look?", "Это ещё одна наша игра. Хотите взглянуть?"), new("Take a look", "Посмотреть"), _notNow);

    // Clans
    public static readonly SystemMessage ClanCreateDenied = new(Clan, new("Not yet", "Пока рано"),
        new("You can create a clan after {0} battles.", "Создать клан можно после {0} боёв."), UiText.Ok);
    public static readonly SystemMessage LeaveClan = new(Clan, new("Leave the clan?", "Покинуть клан?"),
        new("You can join or create another clan in an hour.", "Вступить в другой или создать свой можно будет через час."), new("Leave", "Покинуть"), new("Stay", "Остаться"));
    public static readonly SystemMessage HandOverClan = new(Clan, new("Hand the clan over?", "Передать клан?"),
        new("{0} will become the general, and you'll be a soldier.", "Генералом станет {0}, а вы будете бойцом."), new("Hand over", "Передать"), new("Keep it", "Оставить"));
    public static readonly SystemMessage DismissClan = new(Clan, new("Disband the clan?", "Распустить клан?"),
        new("All members will be removed. This can't be undone.", "Все участники останутся без клана. Отменить это нельзя."), new("Disband", "Распустить"), new("Keep it", "Оставить"));

    // Moderation
    public static readonly SystemMessage BanSuccesfull = new(Good, UiText.BanInChat, UiText.PlayerWasBanned, UiText.Ok);
    public static readonly SystemMessage BanRefused = new(Problem, UiText.BanInChat, UiText.BanFailed, UiText.Ok);

    // Motion controller
    public static readonly SystemMessage SetUpController = new(Controller, UiText.MotionController,
        new("If you have a controller, set up its buttons now.", "Если у вас есть контроллер, настройте его кнопки."), UiText.SetUp, _notNow);
    public static readonly SystemMessage ControllerPermission = new(Controller, UiText.MotionController,
        new("The game needs your permission to find the controller.", "Игре нужно разрешение на поиск контроллера."), new("Allow", "Разрешить"), _notNow);
    public static readonly SystemMessage ControllerWaiting = new(Waiting, UiText.MotionController,
        new("Turn on the controller and hold it still.", "Включите контроллер и держите его неподвижно."), NoLabel: _cancel);

    // Season's greetings, and quitting the game
    public static readonly SystemMessage Christmas = new(Gift, new("Merry Christmas!", "С Рождеством!"),
        new("Wishing you peace and good company.", "Желаем мира и тёплой компании."), UiText.Ok);
    public static readonly SystemMessage NewYear = new(Gift, new("Happy New Year!", "С Новым годом!"),
        new("May your aim be true.", "Метких вам выстрелов."), UiText.Ok);
    public static readonly SystemMessage Quit = new(Question, new("Quit the game?", "Выйти из игры?"),
        new("Your vehicles will wait for you here.", "Ваши машины подождут вас здесь."), new("Quit", "Выйти"), new("Stay", "Остаться"));
}
