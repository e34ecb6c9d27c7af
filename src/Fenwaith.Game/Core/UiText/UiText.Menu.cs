namespace Fenwaith.Game;

// Text in the main menu and its panels
public static partial class UiText
{
    // Main menu
    public static readonly Phrase Play = new("Play", "В бой");
    public static readonly Phrase WithoutPlatoon = new("without your platoon", "без взвода");
    public static readonly Phrase PremiumBattles = new("Premium battles left: {0}", "Премиум-боёв: {0}");
    public static readonly Phrase RemainingDays = new("{0} days", "{0} дн.");
    public static readonly Phrase RemainingHours = new("{0} h", "{0} ч");
    public static readonly Phrase ReturningToHangar = new("Returning to hangar", "Возвращаемся в ангар");
    public static readonly Phrase MainMenu = new("Back to the hangar", "В ангар");
    public static readonly Phrase Rating = new("Rating", "Рейтинг");
    public static readonly Phrase ExplorationReward = new("Explorer bonus:", "За знакомство с игрой:");

    // Errors that keep the game from starting
    public static readonly Phrase GameCantStart = new("The game can't start", "Игра не запускается");
    public static readonly Phrase FilesAreMissing = new("Some game files are missing. Please download the game again.", "Не хватает некоторых файлов игры. Скачайте её ещё раз.");
    public static readonly Phrase Download = new("Download", "Скачать");

    // Kinds of upgrades
    public static readonly Phrase Cannon = new("Cannon", "Пушка");
    public static readonly Phrase Missiles = new("Rockets", "Ракеты");
    public static readonly Phrase Armor = new("Armor", "Броня");
    public static readonly Phrase Engine = new("Engine", "Двигатель");
    public static readonly Phrase Sensors = new("Sensors", "Сенсоры");

    // Entries of the main menu, and messages below them
    public static readonly Phrase Training = new("Training", "Обучение");
    public static readonly Phrase Account = new("Account", "Аккаунт");
    public static readonly Phrase Options = new("Options", "Настройки");
    public static readonly Phrase ServerUnreachable = new("Can't reach the server. You can still fight bots, and your progress will be saved.", "Сервер недоступен. Можно сражаться с ботами, прогресс сохранится.");
    public static readonly Phrase NothingIsSaved = new("Progress can't be saved: the disk is full, or the game can't write to its folder.", "Прогресс не сохраняется: диск заполнен или папка игры закрыта для записи.");
    public static readonly Phrase ServerNotTrusted = new("Server not verified. Ask the host for the --trust option, or check your computer's date.", "Сервер не подтверждён. Узнайте у хозяина параметр --trust или проверьте дату на компьютере.");
    public static readonly Phrase Community = new("Community", "Сообщество");
    public static readonly Phrase Forum = new("Forum", "Форум");
    public static readonly Phrase SendFeedback = new("Send feedback", "Написать нам");
    public static readonly Phrase PrivacyPolicy = new("Privacy policy", "Конфиденциальность");

    // Options screen
    public static readonly Phrase Controls = new("Controls", "Управление");
    public static readonly Phrase CameraSpeed = new("Camera speed", "Скорость камеры");
    public static readonly Phrase InvertCamera = new("Invert Y-axis", "Инверсия по вертикали");
    public static readonly Phrase AimHelp = new("Aim assist", "Помощь в прицеливании");
    public static readonly Phrase SmoothJoystick = new("Smooth joystick", "Плавный джойстик");
    public static readonly Phrase ScreenButtons = new("On-screen buttons", "Кнопки на экране");
    public static readonly Phrase ArrangeButtons = new("Arrange", "Настроить");
    public static readonly Phrase ArrangeButtonsHint = new("Drag each button to where you want it.", "Перетащите кнопки, куда вам удобно.");
    public static readonly Phrase Reset = new("Reset", "Сбросить");
    public static readonly Phrase GraphicsAndSound = new("Graphics and sound", "Графика и звук");
    public static readonly Phrase HighQuality = new("High-quality graphics", "Высокое качество графики");
    public static readonly Phrase Sound = new("Sound", "Звук");
    public static readonly Phrase Music = new("Music", "Музыка");
    public static readonly Phrase VoiceMessages = new("Announcer", "Диктор");
    public static readonly Phrase Voice = new("Voice", "Голос");
    public static readonly Phrase ScreenLanguage = new("Language", "Язык");
    public static readonly Phrase Version = new("Version {0}", "Версия {0}");
    public static readonly Phrase Credits = new("Credits", "Авторы");
    public static readonly Phrase CreditGraphics = new("Graphics", "Графика");
    public static readonly Phrase CreditPhysics = new("Physics", "Физика");
    public static readonly Phrase CreditNetwork = new("Network and data", "Сеть и данные");
    public static readonly Phrase CreditFont = new("Font", "Шрифт");
    public static readonly Phrase CreditVoices = new("Voices", "Голоса");
    public static readonly Phrase Licenses = new("Licenses", "Лицензии");

    // Buttons of the motion controller
    public static readonly Phrase MotionController = new("Motion controller", "Контроллер движений");
    public static readonly Phrase SetUp = new("Set up", "Настроить");
    public static readonly Phrase PressAnyButton = new("PRESS ANY BUTTON TO SET UP", "НАЖМИТЕ ЛЮБУЮ КНОПКУ, ЧТОБЫ НАЧАТЬ");
    public static readonly Phrase PressButton = new("PRESS \"{0}\" BUTTON", "НАЖМИТЕ КНОПКУ «{0}»");
    public static readonly Phrase Fire = new("Fire", "Огонь");
    public static readonly Phrase FirePrimary = new("Fire primary weapon", "Огонь из пушки");
    public static readonly Phrase FireRocket = new("Fire rocket", "Пуск ракеты");
    public static readonly Phrase Sniper = new("Sniper", "Прицел");
    public static readonly Phrase Shield = new("Shield", "Щит");
    public static readonly Phrase MoveForward = new("Move forward", "Вперёд");
    public static readonly Phrase MoveBackward = new("Move backward", "Назад");
    public static readonly Phrase MoveLeft = new("Move left", "Влево");
    public static readonly Phrase MoveRight = new("Move right", "Вправо");

    // Account screen
    public static readonly Phrase Name = new("Name", "Имя");
    public static readonly Phrase Password = new("Password", "Пароль");
    public static readonly Phrase Mail = new("Email", "Почта");
    public static readonly Phrase PlayingAs = new("Playing as", "Вы играете как");
    public static readonly Phrase NoneYet = new("none yet", "пока нет");
    public static readonly Phrase NotNeeded = new("not needed", "не нужен");
    public static readonly Phrase Change = new("Change", "Изменить");
    public static readonly Phrase Save = new("Save", "Сохранить");
    public static readonly Phrase SignIn = new("Sign in", "Войти");
    public static readonly Phrase BackToGame = new("You can go back to the game.", "Можно вернуться в игру.");
    public static readonly Phrase ConnectWith = new("Connect with", "Привязать аккаунт");
    public static readonly Phrase ConnectedAs = new("Connected: {0}", "Привязан аккаунт: {0}");
    public static readonly Phrase Connected = new("Connected", "Аккаунт привязан");
    public static readonly Phrase GamingAccount = new("Gaming account", "Игровой аккаунт");
    public static readonly Phrase SocialNetwork = new("Social network", "Соцсеть");
    public static readonly Phrase NameAndPassword = new("Name and password", "Имя и пароль");
    public static readonly Phrase HowToSignIn = new("How do you want to sign in?", "Как вы хотите войти?");
    public static readonly Phrase UseOtherAccount = new("Use another account", "Войти в другой аккаунт");

    // Account screen: name, password and email address
    public static readonly Phrase NewNickTitle = new("New name", "Новое имя");
    public static readonly Phrase NickFormat = new(
        $"{TextRules.MinNickLength} to {TextRules.MaxNickLength} letters or numbers",
        $"От {TextRules.MinNickLength} до {TextRules.MaxNickLength} латинских букв или цифр");
    public static readonly Phrase FirstNickChangeIsFree = new("The first change is free.", "В первый раз это бесплатно.");
    public static readonly Phrase NickChangePrice = new("Name change: {0} coins.", "Смена имени: {0} монет.");
    public static readonly Phrase NewPasswordTitle = new("New password", "Новый пароль");
    public static readonly Phrase PasswordPurpose = new("You can always sign in with your name and this password.", "Вы всегда сможете войти по имени и этому паролю.");
    public static readonly Phrase PasswordFormat = new(
        $"{TextRules.MinPasswordLength} to {TextRules.MaxPasswordLength} letters or numbers",
        $"От {TextRules.MinPasswordLength} до {TextRules.MaxPasswordLength} букв или цифр");
    public static readonly Phrase InvalidPassword = new(
        $"Please use {TextRules.MinPasswordLength} to {TextRules.MaxPasswordLength} letters or numbers.",
        $"Нужно от {TextRules.MinPasswordLength} до {TextRules.MaxPasswordLength} букв или цифр.");
    public static readonly Phrase MailTitle = new("Your email", "Ваша почта");
    public static readonly Phrase MailPurpose = new("If you ever forget your password, we'll email you a code.", "Если забудете пароль, мы пришлём код на эту почту.");
    public static readonly Phrase SaveMailPrompt = new("Done, {0}! Enter your email address to get instructions for signing in on another computer.", "Готово, {0}! Укажите почту, и мы пришлём инструкцию для входа на другом компьютере.");

    // Account screen: signing in to another account
    public static readonly Phrase OtherAccountTitle = new("Another account", "Другой аккаунт");
    public static readonly Phrase OtherAccountHint = new("Your current account won't be lost. To return to it, sign in with its name and password.", "Текущий аккаунт сохранится. Чтобы вернуться к нему, понадобятся его имя и пароль.");
    public static readonly Phrase ReturnByLinkedAccount = new("Your current account won't be lost. To return to it, sign in with the gaming account or social network connected to it.", "Текущий аккаунт сохранится. Чтобы вернуться, войдите через привязанный к нему игровой аккаунт или соцсеть.");
    public static readonly Phrase ReturnByEmailCode = new("To sign in as {0} again, you'll need a code from your email.", "Чтобы снова войти как {0}, понадобится код из письма.");
    public static readonly Phrase AccountLossWarning = new("You won't be able to sign in as {0} again.", "Вы больше не сможете войти как {0}.");
    public static readonly Phrase WrongPassword = new("Wrong password. Please try again.", "Неверный пароль. Попробуйте ещё раз.");
    public static readonly Phrase ForgotPassword = new("Forgot your password?", "Забыли пароль?");
    public static readonly Phrase NewAccountTitle = new("New account", "Новый аккаунт");
    public static readonly Phrase CreateAccountPrompt = new("There's no account named {0} yet. Create it?", "Аккаунта {0} ещё нет. Создать его?");
    public static readonly Phrase CreateAccount = new("Create account", "Создать аккаунт");

    // Text for the first start, and news
    public static readonly Phrase ChooseVoice = new("Choose a voice", "Выберите голос");
    public static readonly Phrase VoicePurpose = new("The announcer tells you what's happening in battle. You can change the voice in Options.", "Диктор подскажет, что происходит в бою. Сменить голос можно в настройках.");
    public static readonly Phrase DeveloperMessage = new("Announcement", "Объявление");
    public static readonly Phrase ReadMore = new("Read more", "Подробнее");
    public static readonly Phrase Ok = new("OK", "ОК");
    public static readonly Phrase NewsMaps = new("Five battlefields", "Пять полей боя");
    public static readonly Phrase NewsMapsText = new("Desert, jungle, ice, lava and a mine: each has its own paths and tricks.", "Пустыня, джунгли, лёд, лава и рудник: везде свои пути и хитрости.");
    public static readonly Phrase NewsHangar = new("Your own hangar", "Ваш собственный ангар");
    public static readonly Phrase NewsHangarText = new("Your vehicles wait here between battles. Upgrade them, and try new ones.", "Здесь машины ждут следующего боя. Улучшайте их и пробуйте новые.");

    // Training lessons, played with keyboard and mouse
    public static readonly Phrase DrivingLesson = new("Use WASD or the arrow keys to drive to the yellow ring.", "Ведите машину к жёлтому кругу клавишами WASD или стрелками.");
    public static readonly Phrase CameraLesson = new("Move the mouse to look around: your turret follows. The next ring is on your right.", "Осмотритесь с помощью мыши: башня повернётся следом. Следующий круг — справа от вас.");
    public static readonly Phrase CannonLesson = new("Aim at the drone and hold the left mouse button until it's destroyed.", "Наведите прицел на дрон и удерживайте левую кнопку мыши, пока не уничтожите цель.");
    public static readonly Phrase RocketLesson = new("Keep aiming at the drone until the rockets lock on, then press the right mouse button.", "Держите дрон в прицеле до захвата цели, затем нажмите правую кнопку мыши.");
    public static readonly Phrase ShieldLesson = new("Press F to raise your shield for a second. Then drive to the ring.", "Нажмите F, чтобы включить щит на секунду. Затем поезжайте к кругу.");
    public static readonly Phrase ScopeLesson = new("Press Shift to look through the scope, then destroy the distant drone.", "Нажмите Shift, чтобы смотреть в прицел, и уничтожьте дальний дрон.");

    // Training lessons, played with touch controls
    public static readonly Phrase DrivingLessonTouch = new("Use the joystick on the left to drive to the yellow ring.", "Ведите машину к жёлтому кругу с помощью джойстика слева.");
    public static readonly Phrase CameraLessonTouch = new("Swipe the right half of the screen to turn your view and turret. The next ring is on your right.", "Проведите пальцем по правой половине экрана, чтобы повернуть камеру и башню. Следующий круг — справа от вас.");
    public static readonly Phrase CannonLessonTouch = new("Aim at the drone and tap until it's destroyed.", "Наведите прицел на дрон и нажимайте на экран, пока не уничтожите цель.");
    public static readonly Phrase RocketLessonTouch = new("Keep aiming at the drone until the rockets lock on, then tap the rocket button.", "Держите дрон в прицеле до захвата цели, затем нажмите кнопку с ракетой.");
    public static readonly Phrase ShieldLessonTouch = new("Tap the shield to raise it for a second. Then drive to the ring.", "Нажмите на щит, чтобы включить его на секунду. Затем поезжайте к кругу.");
    public static readonly Phrase ScopeLessonTouch = new("Tap the crosshair on the right to open the scope, then destroy the distant drone.", "Нажмите на перекрестие справа: откроется прицел. Уничтожьте дальний дрон.");

    // Text during and after the training
    public static readonly Phrase LeaveTraining = new("Leave", "Выйти");
    public static readonly Phrase Target = new("Target", "Мишень");
    public static readonly Phrase TrainingIsOver = new("You're ready!", "Вы готовы!");
    public static readonly Phrase TrainingBonus = new("To get you started:", "Для хорошего старта:");
}
