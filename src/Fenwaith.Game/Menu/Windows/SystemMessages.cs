using static Fenwaith.Game.MessageTopic;

namespace Fenwaith.Game;

/// <summary>All messages that the main menu can show in its message window. Each file has those of one subject.</summary>
public static partial class SystemMessages
{
    private static readonly MessageFieldSettings _addressField = new(new("Address", "Адрес"), MaxLength: 0);

    // Connection to the server
    public static readonly SystemMessage Connecting = new(Waiting, new("Connecting", "Подключаемся"),
        new("This may take a moment.", "Это займёт несколько секунд."), NoLabel: UiText.Cancel);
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
        new("Please update the game to play with others.", "Обновите игру, чтобы играть вместе с другими."), new("Update", "Обновить"), UiText.NotNow);
    public static readonly SystemMessage DifferentNetVersion = new(Info, new("Clans aren't available here", "Кланы здесь недоступны"),
        new("This server runs a different version of the game.", "На этом сервере другая версия игры."), UiText.Ok);

    // Links to web pages
    public static readonly SystemMessage NoSuchPage = new(Info, new("Not available yet", "Пока недоступно"),
        new("This page doesn't exist yet.", "Этой страницы пока нет."), UiText.Ok);
    public static readonly SystemMessage LinkNotOpened = new(Problem, new("The link didn't open", "Ссылка не открылась"),
        new("Your computer has no program to open this link. You can copy the address.", "На компьютере нет программы для этой ссылки. Адрес можно скопировать."), UiText.Ok, FirstField: _addressField);

    // Motion controller
    public static readonly SystemMessage SetUpController = new(Controller, UiText.MotionController,
        new("If you have a controller, set up its buttons now.", "Если у вас есть контроллер, настройте его кнопки."), UiText.SetUp, UiText.NotNow);
    public static readonly SystemMessage ControllerPermission = new(Controller, UiText.MotionController,
        new("The game needs your permission to find the controller.", "Игре нужно разрешение на поиск контроллера."), new("Allow", "Разрешить"), UiText.NotNow);
    public static readonly SystemMessage ControllerWaiting = new(Waiting, UiText.MotionController,
        new("Turn on the controller and hold it still.", "Включите контроллер и держите его неподвижно."), NoLabel: UiText.Cancel);

    // Season's greetings, and quitting the game
    public static readonly SystemMessage Christmas = new(Gift, new("Merry Christmas!", "С Рождеством!"),
        new("Wishing you peace and good company.", "Желаем мира и тёплой компании."), UiText.Ok);
    public static readonly SystemMessage NewYear = new(Gift, new("Happy New Year!", "С Новым годом!"),
        new("May your aim be true.", "Метких вам выстрелов."), UiText.Ok);
    public static readonly SystemMessage Quit = new(Question, new("Quit the game?", "Выйти из игры?"),
        new("Your vehicles will wait for you here.", "Ваши машины подождут вас здесь."), new("Quit", "Выйти"), new("Stay", "Остаться"));
}
