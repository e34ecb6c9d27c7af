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
        new("The first change is free.", "Первая смена бесплатна."), new("Use this name", "Взять это имя"), _notNow, _newNickField);
    public static readonly SystemMessage SendAccountInfo = new(Mail, new("Keep your account", "Сохраните аккаунт"),
        new("If you ever forget your password, we'll send a code there.", "Если вы забудете пароль, мы пришлём туда код."), UiText.Save, _notNow, _emailField);
    public static readonly SystemMessage ForgotPassword = new(Mail, UiText.ForgotPassword,
        new("We'll send a code to the email address of your account.", "Мы пришлём код на почту этого аккаунта."), new("Send", "Отправить"), _notNow, _emailField);
    public static readonly SystemMessage CodeSent = new(Mail, new("Check your email", "Проверьте почту"),
        new("Enter the code that we've sent you, and choose a new password.", "Введите код, который мы прислали, и придумайте новый пароль."), UiText.SignIn, _notNow, _codeField, _newPasswordField);
    public static readonly SystemMessage TooManyEmails = new(Problem, new("Not sent", "Не отправлено"),
        new("There were too many tries. Use the newest code if you have one, or try again in an hour.", "Слишком много попыток. Введите самый новый код, если он у вас есть, или попробуйте через час."), new("Enter the code", "Ввести код"), _notNow);
    public static readonly SystemMessage TooManyTries = new(Problem, new("Too many tries", "Слишком много попыток"),
        new("Please wait a minute, then try again.", "Подождите минуту и попробуйте снова."), UiText.Ok);
    public static readonly SystemMessage NameTaken = new(Person, new("This name is taken", "Это имя занято"),
        new("You're {1} on this server now, and you keep all you have. Is {0} your account here? Then sign in with the password that you chose for it.",
            "На этом сервере вас зовут {1}, и всё ваше осталось с вами. У вас здесь уже есть аккаунт {0}? Тогда войдите с паролем от него."), UiText.SignIn, new("Go on", "Продолжить"), _passwordField);
    public static readonly SystemMessage NoPasswordYet = new(Person, new("Choose a password first", "Сначала придумайте пароль"),
        new("You'll need it to come back to {0}.", "Он понадобится, чтобы вернуться к игроку {0}."), UiText.Save, new("Leave for good", "Уйти насовсем"), _newPasswordField, RunsActionOnNo: true);
    public static readonly SystemMessage ConfirmNick = new(Person, new("Is this your name?", "Это ваше имя?"),
        new("{0}", "{0}"), _yes, _no);
    public static readonly SystemMessage DuplicateAccount = new(Person, new("This email has an account", "Эта почта уже используется"),
        new("Do you want to create another one?", "Создать ещё один аккаунт?"), _yes, _no);
    public static readonly SystemMessage EmailSaved = new(Good, new("Saved", "Сохранено"),
        new("If you ever forget your password, we'll send a code there.", "Если вы забудете пароль, мы пришлём туда код."), ClosesAutomatically: true);
    public static readonly SystemMessage PasswordNotSent = new(Problem, new("Not sent", "Не отправлено"),
        new("Name and email don't match. Please check both.", "Имя и почта не совпадают. Проверьте и то и другое."), UiText.Ok);
    public static readonly SystemMessage PlayingElsewhere = new(Person, new("You're playing on another computer", "Вы играете на другом компьютере"),
        new("Do you want to go on here? The game there will stop.", "Продолжить здесь? Там игра остановится."), new("Play here", "Играть здесь"), _notNow);
    public static readonly SystemMessage PasswordChanged = new(Person, new("Your password has changed", "Пароль изменился"),
        new("Please sign in with the new one for this server.", "Войдите с новым паролем для этого сервера."), UiText.SignIn, UiText.ForgotPassword, _passwordField, RunsActionOnNo: true);
    public static readonly SystemMessage IsBanned = new(Problem, new("This account is closed", "Аккаунт закрыт"),
        new("It was banned for breaking the rules.", "Он заблокирован за нарушение правил."), new("Quit", "Выйти"));

    // Errors in text fields
    public static readonly Phrase WrongCode = new("This code is wrong or too old. Please check it, or ask for a new one.", "Код неверный или устарел. Проверьте его или запросите новый.");
    public static readonly Phrase IncorrectNick = new("Please use 3 to 12 Latin letters or numbers, and nothing rude.", "Нужно от 3 до 12 латинских букв или цифр, и ничего грубого.");
    public static readonly Phrase NickExists = new("This name is taken. Please try another one.", "Это имя уже занято. Попробуйте другое.");
    public static readonly Phrase IncorrectEmail = new("This isn't an email address. Please check it.", "Это не похоже на адрес почты. Проверьте его.");

    // Connection to the server
    public static readonly SystemMessage Connecting = new(Waiting, new("Connecting", "Подключаемся"),
        new("This takes a moment.", "Это займёт несколько секунд."), NoLabel: _cancel);
    public static readonly SystemMessage ConnectionFailed = new(Problem, UiText.NoConnection,
        new("The server isn't answering. Please try again later.", "Сервер не отвечает. Попробуйте позже."), UiText.Ok);
    public static readonly SystemMessage UnknownServer = new(Problem, new("Is this the right server?", "Это тот самый сервер?"),
        new("It can't prove who it is, so you aren't signed in. Ask the host for the text after --trust, and start the game with it. "
            + "If there is none, check your computer's date.",
            "Он не может это подтвердить, поэтому вход не выполнен. Узнайте у хозяина сервера текст после --trust и укажите его при запуске игры. "
            + "Если такого текста нет, проверьте дату на компьютере."), UiText.Ok);
    public static readonly SystemMessage ConnectionProblem = new(Problem, UiText.NoConnection,
        new("You can keep playing. Everything you earn is saved.", "Играть можно дальше. Всё заработанное сохранится."), UiText.Ok);
    public static readonly SystemMessage GameOutdated = new(Info, new("There is a new version", "Вышла новая версия"),
        new("Please update the game to play with the others.", "Обновите игру, чтобы играть вместе с другими."), new("Update", "Обновить"), _notNow);
    public static readonly SystemMessage DifferentNetVersion = new(Info, new("There is a new version", "Вышла новая версия"),
        new("The others play a newer one. Please update the game.", "Другие играют в более новую. Обновите игру."), UiText.Ok);

    // Links to web pages
    public static readonly SystemMessage NoSuchPage = new(Info, new("Nothing there yet", "Там пока ничего нет"),
        new("This game has no such page yet.", "У этой игры пока нет такой страницы."), UiText.Ok);
    public static readonly SystemMessage LinkNotOpened = new(Problem, new("Nothing opened", "Ничего не открылось"),
        new("Your system has no program for it. You can copy the address.", "В системе нет подходящей программы. Адрес можно скопировать."), UiText.Ok, Entry: _addressField);

    // Accounts at external services
    public static readonly SystemMessage SocialOffer = new(Person, new("Play on any computer", "Играйте на любом компьютере"),
        new("Sign in once in your browser, and your progress is safe.", "Войдите один раз через браузер, и прогресс сохранится."), new("Open the browser", "Открыть браузер"), _notNow);
    public static readonly SystemMessage SocialConnecting = new(Waiting, new("Look at your browser", "Загляните в браузер"),
        new("Sign in there, then come back to the game.", "Войдите там и возвращайтесь в игру."), NoLabel: _cancel);
    public static readonly SystemMessage SignInFailed = new(Problem, new("You aren't signed in", "Войти не удалось"),
        new("{0}", "{0}"), UiText.Ok);
    public static readonly SystemMessage NoSuchAccount = new(Person, new("No player yet", "Игрока пока нет"),
        new("Nobody plays with this account. Do you want to connect it to your player?", "С этим аккаунтом никто не играет. Привязать его к вашему игроку?"), _connect, _notNow);
    public static readonly SystemMessage SocialAccountConnected = new(Good, new("Account connected", "Аккаунт привязан"),
        new("You can sign in with it on any computer now.", "Теперь с ним можно войти на любом компьютере."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialConnectionFailed = new(Problem, _accountNotConnected,
        new("Please try again.", "Попробуйте ещё раз."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialAccountTaken = new(Problem, _accountNotConnected,
        new("It already belongs to another player.", "Он уже привязан к другому игроку."), ClosesAutomatically: true);
    public static readonly SystemMessage SocialOwnerFound = new(Person, new("This account has a player", "Этот аккаунт уже привязан"),
        new("It belongs to {0}. Do you want to play as {0}?", "С ним играет {0}. Войти под этим именем?"), UiText.SignIn, _notNow);
    public static readonly SystemMessage SocialReplacement = new(Question, new("Connect another account?", "Привязать другой аккаунт?"),
        new("It takes the place of the one that's connected now.", "Он заменит тот, что привязан сейчас."), _connect, _notNow);

    // Reasons why signing in has failed
    public static readonly Phrase NoBrowser = new("Your browser didn't open. Please choose a default browser in your system's settings.", "Браузер не открылся. Выберите браузер по умолчанию в настройках системы.");
    public static readonly Phrase BrowserTimedOut = new("Your browser didn't answer. Please try again.", "Браузер не ответил. Попробуйте ещё раз.");
    public static readonly Phrase SignInNotConfirmed = new("The other service didn't confirm it. Please try again.", "Другой сервис не подтвердил вход. Попробуйте ещё раз.");
    public static readonly Phrase ServiceUnavailable = new("Service inaccessible. Please try again later.", "Сервис недоступен. Попробуйте позже.");

    // Vehicles and money
    public static readonly SystemMessage RatingInfo = new(Info, new("Rating", "Рейтинг"),
        new("It grows with your vehicle's tier and with each upgrade. A higher rating unlocks stronger boosters for that vehicle.", "Растёт с уровнем машины и с каждым улучшением. Чем выше рейтинг, тем сильнее доступные ей усилители."), UiText.Ok);
    public static readonly SystemMessage NoWeapon = new(MessageTone.Weapon, new("No cannon", "Нет пушки"),
        new("This vehicle has no cannon. Do you want to fight without one?", "У этой машины нет пушки. Начать бой без неё?"), new("Choose a cannon", "Выбрать пушку"), new("Fight without", "В бой без пушки"), RunsActionOnNo: true);
    public static readonly SystemMessage WeaponInUse = new(MessageTone.Weapon, new("Move the cannon?", "Переставить пушку?"),
        new("{0} is using it now and will be left without one.", "Сейчас она на машине {0}, которая останется без неё."), new("Move it", "Переставить"), new("Leave it", "Оставить"));
    public static readonly SystemMessage NotEnoughGold = new(Problem, new("Not enough gold", "Не хватает золота"),
        new("You can get more right here.", "Его можно купить прямо здесь."), UiText.TopUp, _notNow);
    public static readonly SystemMessage NotEnoughCoins = new(Problem, new("Not enough coins", "Не хватает монет"),
        new("Earn more in battle, or get some in the shop.", "Заработайте их в бою или купите в магазине."), _goToShop, _notNow);
    public static readonly SystemMessage ExchangeAll = new(Money, new("Exchange all your gold?", "Обменять всё золото?"),
        new("You'll get {0} coins, and no gold will be left.", "Вы получите монет: {0}. Золота не останется."), new("Exchange", "Обменять"), new("Keep it", "Оставить"));
    public static readonly SystemMessage PurchaseFailed = new(Problem, new("Nothing was bought", "Покупка не состоялась"),
        new("The store isn't answering. You haven't paid anything. Please try again later.", "Магазин не отвечает. Вы ничего не заплатили. Попробуйте позже."), UiText.Ok);
    public static readonly SystemMessage NothingToRestore = new(Good, new("Nothing is missing", "Всё на месте"),
        new("You already have all the vehicles you've bought.", "Все купленные машины уже у вас."), UiText.Ok);
    public static readonly SystemMessage BuyPremium = new(Premium, new("Earn more coins", "Зарабатывайте больше"),
        UiText.PremiumDescription, _goToShop, _notNow);
    public static readonly SystemMessage BuyElite = new(Premium, new("Elite vehicles", "Элитные машины"),
        new("All upgrades and the strongest armor of their tier.", "Все улучшения и самая прочная броня их уровня."), _goToShop, _notNow);

    public static readonly SystemMessage Promotion = new(Gift, new("{0}", "{0}"),
        new("This is another game of ours. Would you like to see it?", "Это ещё одна наша игра. Хотите взглянуть?"), new("Have a look", "Посмотреть"), _notNow);

    // Clans
    public static readonly SystemMessage ClanCreateDenied = new(Clan, new("Not yet", "Пока рано"),
        new("You can create a clan after {0} battles.", "Чтобы создать клан, нужно провести боёв: {0}."), UiText.Ok);
    public static readonly SystemMessage LeaveClan = new(Clan, new("Leave the clan?", "Покинуть клан?"),
        new("You can join or found another one in an hour.", "Вступить в другой или создать свой можно через час."), new("Leave", "Покинуть"), new("Stay", "Остаться"));
    public static readonly SystemMessage HandOverClan = new(Clan, new("Hand the clan over?", "Передать клан?"),
        new("{0} will become its general, and you a soldier.", "Генералом станет {0}, а вы будете бойцом."), new("Hand over", "Передать"), new("Keep it", "Оставить"));
    public static readonly SystemMessage DismissClan = new(Clan, new("Disband the clan?", "Распустить клан?"),
        new("All members will lose it. This can't be undone.", "Его лишатся все участники. Отменить это нельзя."), new("Disband", "Распустить"), new("Keep it", "Оставить"));

    // Moderation
    public static readonly SystemMessage BanSuccesfull = new(Good, UiText.BanInChat, UiText.PlayerWasBanned, UiText.Ok);
    public static readonly SystemMessage BanRefused = new(Problem, UiText.BanInChat, UiText.BanFailed, UiText.Ok);

    // Motion controller
    public static readonly SystemMessage SetUpController = new(Controller, UiText.MotionController,
        new("Do you have one? Then set up its buttons.", "Он у вас есть? Тогда назначьте его кнопки."), UiText.SetUp, _notNow);
    public static readonly SystemMessage ControllerPermission = new(Controller, UiText.MotionController,
        new("The game needs your permission to look for it.", "Игре нужно разрешение, чтобы его найти."), new("Allow", "Разрешить"), _notNow);
    public static readonly SystemMessage ControllerWaiting = new(Waiting, UiText.MotionController,
        new("Switch it on and hold it still.", "Включите его и держите неподвижно."), NoLabel: _cancel);

    // Season's greetings, and quitting the game
    public static readonly SystemMessage Christmas = new(Gift, new("Merry Christmas!", "С Рождеством!"),
        new("Peace to you, and good company.", "Мира вам и хорошей компании."), UiText.Ok);
    public static readonly SystemMessage NewYear = new(Gift, new("Happy New Year!", "С Новым годом!"),
        new("May your aim be true.", "Метких вам выстрелов."), UiText.Ok);
    public static readonly SystemMessage Quit = new(Question, new("Quit the game?", "Выйти из игры?"),
        new("Your vehicles will wait for you here.", "Ваши машины подождут вас здесь."), new("Quit", "Выйти"), new("Stay", "Остаться"));
}
