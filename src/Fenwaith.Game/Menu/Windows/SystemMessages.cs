using Fenwaith.Net;
using static Fenwaith.Game.MessageTone;

namespace Fenwaith.Game;

/// <summary>All that the menu's message window can say.</summary>
public static class SystemMessages
{
    private static readonly Phrase _yes = new("Yes", "Да"), _no = new("No", "Нет"), _notNow = Words.NotNow, _cancel = new("Cancel", "Отмена");
    private static readonly Phrase _toShop = new("To the shop", "В магазин"), _games = new("Games account", "Игровой аккаунт");

    private static readonly MessageEntry
        _newNick = new(new("New name: 3 to 12 letters or digits", "Новое имя: от 3 до 12 латинских букв или цифр"), TextRules.LongestNick),
        _mail = new(new("Your e-mail", "Ваша почта"), TextRules.LongestMail),
        _password = new(new("Password", "Пароль"), TextRules.LongestPassword, IsMasked: true);

    // The account
    public static readonly SystemMessage FreeNick = new(Person, new("Choose your name", "Выберите имя"),
        new("The first change is free.", "Первая смена бесплатна."), new("Take this name", "Взять имя"), _notNow, _newNick);
    public static readonly SystemMessage SendAccountInfo = new(Mail, new("Keep your account", "Сохраните аккаунт"),
        new("We write down for you how to sign in on another machine.", "Мы пришлём данные для входа на другом компьютере."), new("Send", "Отправить"), _notNow, _mail);
    public static readonly SystemMessage ForgotPassword = new(Mail, Words.ForgotPassword,
        new("We send it to the address that the account has.", "Мы пришлём его на почту этого аккаунта."), new("Send", "Отправить"), _notNow, _mail);
    public static readonly SystemMessage EnterPassword = new(Person, new("This name has an account", "У этого имени есть аккаунт"),
        new("Is it yours? Then sign in with its password.", "Он ваш? Тогда войдите с паролем."), new("Sign in", "Войти"), new("Send me the password", "Прислать пароль"), _password);
    public static readonly SystemMessage ConfirmNick = new(Person, new("Is this your name?", "Это ваше имя?"),
        new("{0}", "{0}"), _yes, _no);
    public static readonly SystemMessage DuplicateAccount = new(Person, new("This e-mail has an account", "У этой почты есть аккаунт"),
        new("Do you want to make another one?", "Создать ещё один?"), _yes, _no);
    public static readonly SystemMessage AccountInfoSent = new(Good, new("Sent", "Отправлено"),
        new("Look into your mail.", "Проверьте почту."), IsShort: true);
    public static readonly SystemMessage PasswordSent = new(Mail, new("Sent", "Отправлено"),
        new("Your password is in your mail.", "Пароль уже в вашей почте."), Words.Ok);
    public static readonly SystemMessage PasswordNotSent = new(Problem, new("Not sent", "Не отправлено"),
        new("Name and e-mail do not belong together.", "Имя и почта не подходят друг к другу."), Words.Ok);
    public static readonly SystemMessage IsBanned = new(Problem, new("This account is closed", "Аккаунт закрыт"),
        new("It was banned for breaking the rules.", "Он заблокирован за нарушение правил."), new("Quit", "Выйти"));

    // What is wrong with what was typed
    public static readonly Phrase IncorrectNick = new("3 to 12 Latin letters or digits, and nothing rude.", "От 3 до 12 латинских букв или цифр, и ничего грубого.");
    public static readonly Phrase NickExists = new("Somebody has this name already.", "Это имя уже занято.");
    public static readonly Phrase IncorrectMail = new("This is no e-mail address.", "Это не адрес почты.");

    // The server
    public static readonly SystemMessage Connecting = new(Waiting, new("Connecting", "Соединяемся"),
        new("The battle begins as soon as you are signed in.", "Бой начнётся, как только вы войдёте."), No: _cancel);
    public static readonly SystemMessage NotConnecting = new(Problem, Words.NoConnection,
        new("The server does not answer. Please try again later.", "Сервер не отвечает. Попробуйте позже."), Words.Ok);
    public static readonly SystemMessage CheckConnection = new(Problem, Words.NoConnection,
        new("You can play on. What you earn is kept and sent later.", "Играть можно и так. Всё заработанное сохранится."), Words.Ok);
    public static readonly SystemMessage Outdated = new(Info, new("There is a new version", "Вышла новая версия"),
        new("Others play it already. Please update the game.", "Другие уже играют в неё. Обновите игру."), new("Update", "Обновить"), _notNow);
    public static readonly SystemMessage DifferentNetVersion = new(Info, new("There is a new version", "Вышла новая версия"),
        new("This one does not fit what the others play.", "Эта не подходит к той, в которую играют другие."), Words.Ok);

    // Accounts of other services
    public static readonly SystemMessage SignInFailed = new(Problem, _games,
        new("{0}", "{0}"), Words.Ok);
    public static readonly SystemMessage NoSuchAccount = new(Problem, _games,
        new("No player belongs to it.", "К нему не привязан ни один игрок."), Words.Ok);
    public static readonly SystemMessage SocialConnecting = new(Waiting, _games,
        new("Signing in, so that your progress is safe.", "Входим, чтобы сохранить ваши успехи."), No: _cancel);
    public static readonly SystemMessage SocialConnected = new(Good, _games,
        new("You are signed in.", "Вы вошли."), IsShort: true);
    public static readonly SystemMessage SocialNotConnected = new(Problem, _games,
        new("You are not signed in.", "Войти не удалось."), IsShort: true);
    public static readonly SystemMessage SocialTaken = new(Problem, _games,
        new("It belongs to another player already.", "Он уже привязан к другому игроку."), IsShort: true);

    // Vehicles and money
    public static readonly SystemMessage Rating = new(Info, new("Rating", "Рейтинг"),
        new("It grows with the vehicle's tier and with each upgrade. Strong boosters ask for a high one.", "Растёт с уровнем машины и с каждым улучшением. Сильным усилителям нужен высокий рейтинг."), Words.Ok);
    public static readonly SystemMessage NoWeapon = new(MessageTone.Weapon, new("No cannon", "Нет пушки"),
        new("This vehicle has no cannon. Do you want to fight without one?", "У этой машины нет пушки. Начать бой без неё?"), new("Choose a cannon", "Выбрать пушку"), new("Fight without", "В бой без пушки"));
    public static readonly SystemMessage WeaponIsElsewhere = new(MessageTone.Weapon, new("Move the cannon?", "Переставить пушку?"),
        new("{0} carries it now and will stand without one.", "Сейчас она на машине {0}, которая останется без неё."), new("Move it", "Переставить"), new("Leave it", "Оставить"));
    public static readonly SystemMessage NotEnoughGold = new(Problem, new("Not enough gold", "Не хватает золота"),
        new("There is more in the shop.", "Его можно купить в магазине."), _toShop, _notNow);
    public static readonly SystemMessage NotEnoughCoins = new(Problem, new("Not enough coins", "Не хватает монет"),
        new("Battles bring them, and there are more in the shop.", "Их приносят бои, а ещё они есть в магазине."), _toShop, _notNow);
    public static readonly SystemMessage NothingBought = new(Problem, new("Nothing was bought", "Покупка не состоялась"),
        new("The store does not answer. You have paid nothing. Please try again later.", "Магазин не отвечает. Вы ничего не заплатили. Попробуйте позже."), Words.Ok);
    public static readonly SystemMessage BuyPremium = new(Premium, new("Earn more coins", "Зарабатывайте больше"),
        Words.PremiumReason, _toShop, _notNow);
    public static readonly SystemMessage BuyElite = new(Premium, new("Elite vehicles", "Элитные машины"),
        new("They come with the best that their tier has.", "В них лучшее, что есть на их уровне."), _toShop, _notNow);

    public static readonly SystemMessage Promotion = new(Gift, new("{0}", "{0}"),
        new("This is another game of ours. Do you want to see it?", "Это ещё одна наша игра. Хотите взглянуть?"), new("Have a look", "Посмотреть"), _notNow);

    // Clans
    public static readonly SystemMessage LeaveClan = new(Clan, new("Leave the clan?", "Покинуть клан?"),
        new("You can't join another one at once.", "Вступить в другой сразу не получится."), new("Leave", "Покинуть"), new("Stay", "Остаться"));
    public static readonly SystemMessage HandOverClan = new(Clan, new("Hand the clan over?", "Передать клан?"),
        new("{0} will be its general, and you a soldier.", "Генералом станет {0}, а вы будете бойцом."), new("Hand over", "Передать"), new("Keep it", "Оставить"));
    public static readonly SystemMessage DismissClan = new(Clan, new("Dismiss the clan?", "Распустить клан?"),
        new("All members lose it, and it can't come back.", "Его лишатся все участники, и вернуть его нельзя."), new("Dismiss", "Распустить"), new("Keep it", "Оставить"));

    // The motion controller
    public static readonly SystemMessage SetUpController = new(Controller, Words.MotionController,
        new("Do you have one? Then choose its keys.", "Он у вас есть? Тогда назначьте его кнопки."), Words.SetUp, _notNow);
    public static readonly SystemMessage ControllerPermission = new(Controller, Words.MotionController,
        new("The game may not look for it yet.", "Игре пока нельзя его искать."), new("Allow", "Разрешить"), _notNow);
    public static readonly SystemMessage ControllerWaiting = new(Waiting, Words.MotionController,
        new("Switch it on and hold it still.", "Включите его и держите неподвижно."), No: _cancel);

    // Greetings, and the last question
    public static readonly SystemMessage Christmas = new(Gift, new("Merry Christmas!", "С Рождеством!"),
        new("Peace to you, and good company.", "Мира вам и хорошей компании."), Words.Ok);
    public static readonly SystemMessage NewYear = new(Gift, new("Happy New Year!", "С Новым годом!"),
        new("May your aim be true.", "Метких вам выстрелов."), Words.Ok);
    public static readonly SystemMessage Quit = new(Question, new("Quit the game?", "Выйти из игры?"),
        new("Your vehicles wait for you here.", "Ваши машины подождут вас здесь."), new("Quit", "Выйти"), new("Stay", "Остаться"));
}
