namespace Fenwaith.Game;

// Text in the main menu and its panels
public static partial class UiText
{
    public static readonly Phrase Play            = new("Play",                       "В бой");
    public static readonly Phrase WithoutPlatoon  = new("without your platoon",       "без взвода");
    public static readonly Phrase PremiumBattles  = new("Premium battles left: {0}",  "Премиум-боёв: {0}");
    public static readonly Phrase RemainingDays   = new("{0} days",                   "{0} дн.");
    public static readonly Phrase RemainingHours  = new("{0} h",                      "{0} ч");
    public static readonly Phrase ReturningToHangar = new("Back to the hangar",       "Возвращаемся в ангар");
    public static readonly Phrase MainMenu        = new("Back to the hangar",         "В ангар");
    public static readonly Phrase Rating          = new("Rating",                     "Рейтинг");

    public static readonly Phrase ExplorationReward = new("For exploring:",           "За знакомство с игрой:");

    // Errors that keep the game from starting
    public static readonly Phrase GameCantStart   = new("The game can't start",       "Игра не запускается");
    public static readonly Phrase FilesAreMissing = new("Some of its files are missing. Please download it again.", "Не хватает некоторых файлов. Скачайте игру ещё раз.");
    public static readonly Phrase Download        = new("Download",                   "Скачать");

    // Kinds of upgrades
    public static readonly Phrase Cannon          = new("Cannon",                     "Пушка");
    public static readonly Phrase Missiles        = new("Rockets",                    "Ракеты");
    public static readonly Phrase Armor           = new("Armor",                      "Броня");
    public static readonly Phrase Engine          = new("Engine",                     "Двигатель");
    public static readonly Phrase Sensors         = new("Sensors",                    "Сенсоры");

    // Entries of the main menu, and messages below them
    public static readonly Phrase Training        = new("Training",                   "Обучение");
    public static readonly Phrase Account         = new("Account",                    "Аккаунт");
    public static readonly Phrase Options         = new("Options",                    "Настройки");
    public static readonly Phrase ServerUnreachable = new("Can't reach the server. You can still fight bots, and your progress is saved.", "Сервер недоступен. Можно сражаться с ботами, прогресс сохранится.");
    public static readonly Phrase NothingIsSaved  = new("Nothing is saved: the disk is full, or the game can't write to its folder.", "Ничего не сохраняется: диск заполнен или папка игры закрыта для записи.");
    public static readonly Phrase ServerNotTrusted = new("This server can't prove who it is. Ask the host for the text after --trust, or check your computer's date.", "Сервер не может подтвердить, что он тот самый. Спросите у хозяина текст после --trust или проверьте дату на компьютере.");
    public static readonly Phrase Community       = new("Community",                  "Сообщество");
    public static readonly Phrase Forum           = new("Forum",                      "Форум");
    public static readonly Phrase SendFeedback    = new("Send feedback",              "Написать нам");
    public static readonly Phrase PrivacyPolicy   = new("Privacy policy",             "Конфиденциальность");

    // Options screen
    public static readonly Phrase Controls        = new("Controls",                   "Управление");
    public static readonly Phrase CameraSpeed     = new("Camera speed",               "Скорость камеры");
    public static readonly Phrase InvertCamera    = new("Invert up/down",             "Инверсия по вертикали");
    public static readonly Phrase AimHelp         = new("Aim help",                   "Помощь в прицеливании");
    public static readonly Phrase SmoothJoystick  = new("Smooth joystick",            "Плавный джойстик");
    public static readonly Phrase ScreenButtons   = new("On-screen buttons",          "Кнопки на экране");
    public static readonly Phrase ArrangeButtons  = new("Arrange",                    "Расставить");
    public static readonly Phrase ArrangeButtonsHint = new("Drag each button to where you want it.", "Перетащите кнопки, как вам удобно.");
    public static readonly Phrase Reset           = new("Reset",                      "Сбросить");
    public static readonly Phrase GraphicsAndSound = new("Graphics and sound",        "Графика и звук");
    public static readonly Phrase HighQuality     = new("High-quality graphics",      "Высокое качество графики");
    public static readonly Phrase Sound           = new("Sound",                      "Звук");
    public static readonly Phrase Music           = new("Music",                      "Музыка");
    public static readonly Phrase VoiceMessages   = new("Announcer",                  "Диктор");
    public static readonly Phrase Voice           = new("Voice",                      "Голос");
    public static readonly Phrase Man             = new("man",                        "мужчина");
    public static readonly Phrase Woman           = new("woman",                      "женщина");
    public static readonly Phrase Scotsman        = new("Scotsman",                   "шотландец");
    public static readonly Phrase ScreenLanguage  = new("Language",                   "Язык");
    public static readonly Phrase Version         = new("Version {0}",                "Версия {0}");
    public static readonly Phrase Credits         = new("Credits",                    "Авторы");
    public static readonly Phrase CreditGraphics  = new("Graphics",                   "Графика");
    public static readonly Phrase CreditPhysics   = new("Physics",                    "Физика");
    public static readonly Phrase CreditNetwork   = new("Network and data",           "Сеть и данные");
    public static readonly Phrase CreditFont      = new("Font",                       "Шрифт");
    public static readonly Phrase CreditVoices    = new("Voices",                     "Голоса");
    public static readonly Phrase Licenses        = new("Licenses",                   "Лицензии");

    // Buttons of the motion controller
    public static readonly Phrase MotionController = new("Motion controller",         "Контроллер движений");
    public static readonly Phrase SetUp           = new("Set up",                     "Настроить");
    public static readonly Phrase PressAnyButton  = new("PRESS ANY BUTTON TO SET UP", "НАЖМИТЕ ЛЮБУЮ КНОПКУ, ЧТОБЫ НАЧАТЬ");
    public static readonly Phrase PressButton     = new("PRESS \"{0}\" BUTTON",       "НАЖМИТЕ КНОПКУ «{0}»");
    public static readonly Phrase Fire            = new("Fire",                       "Огонь");
    public static readonly Phrase FirePrimary     = new("Fire primary weapon",        "Огонь из пушки");
    public static readonly Phrase FireRocket      = new("Fire rocket",                "Пуск ракеты");
    public static readonly Phrase Sniper          = new("Sniper",                     "Прицел");
    public static readonly Phrase Shield          = new("Shield",                     "Щит");
    public static readonly Phrase MoveForward     = new("Move forward",               "Вперёд");
    public static readonly Phrase MoveBackward    = new("Move backward",              "Назад");
    public static readonly Phrase MoveLeft        = new("Move left",                  "Влево");
    public static readonly Phrase MoveRight       = new("Move right",                 "Вправо");

    // Account screen
    public static readonly Phrase Name            = new("Name",                       "Имя");
    public static readonly Phrase Password        = new("Password",                   "Пароль");
    public static readonly Phrase Mail            = new("Email",                      "Почта");
    public static readonly Phrase PlayingAs       = new("Playing as",                 "Вы играете как");
    public static readonly Phrase NoneYet         = new("none yet",                   "пока нет");
    public static readonly Phrase NotNeeded       = new("not needed",                 "не нужен");
    public static readonly Phrase Change          = new("Change",                     "Изменить");
    public static readonly Phrase Save            = new("Save",                       "Сохранить");
    public static readonly Phrase SignIn          = new("Sign in",                    "Войти");
    public static readonly Phrase BackToGame      = new("You can go back to the game.", "Можно вернуться в игру.");
    public static readonly Phrase ConnectWith     = new("Connect with",               "Привязать аккаунт");
    public static readonly Phrase ConnectedAs     = new("Connected: {0}",             "Привязан аккаунт: {0}");
    public static readonly Phrase Connected       = new("Connected",                  "Аккаунт привязан");
    public static readonly Phrase GamingAccount   = new("Gaming account",             "Игровой аккаунт");
    public static readonly Phrase SocialNetwork   = new("Social network",             "Соцсеть");
    public static readonly Phrase NameAndPassword = new("Name and password",          "Имя и пароль");
    public static readonly Phrase HowToSignIn     = new("How do you want to sign in?", "Как вы хотите войти?");
    public static readonly Phrase UseOtherAccount = new("Use another account",        "Войти в другой аккаунт");

    public static readonly Phrase NewNickTitle    = new("New name",                   "Новое имя");
    public static readonly Phrase NickFormat      = new("3 to 12 letters or numbers", "От 3 до 12 латинских букв или цифр");
    public static readonly Phrase FirstNickChangeIsFree = new("The first change is free.", "Первая смена бесплатна.");
    public static readonly Phrase NickChangePrice = new("This costs {0} coins.",      "Это стоит {0} монет.");
    public static readonly Phrase NewPasswordTitle = new("New password",              "Новый пароль");
    public static readonly Phrase PasswordPurpose = new("With your name and this password you can always come back.", "С именем и этим паролем вы всегда сможете вернуться.");
    public static readonly Phrase PasswordFormat  = new("5 to 20 letters or numbers", "От 5 до 20 букв или цифр");
    public static readonly Phrase InvalidPassword = new("Please use 5 to 20 letters or numbers.", "Нужно от 5 до 20 букв или цифр.");
    public static readonly Phrase MailTitle       = new("Your email",                 "Ваша почта");
    public static readonly Phrase MailPurpose     = new("If you ever forget your password, we'll send a code there.", "Если вы забудете пароль, мы пришлём туда код.");
    public static readonly Phrase SaveMailPrompt  = new("Done, {0}! Save your email address, and we'll send you a note on how to sign in.", "Готово, {0}! Сохраните адрес, и мы напишем вам, как теперь входить в игру.");

    public static readonly Phrase OtherAccountTitle  = new("Another account",         "Другой аккаунт");
    public static readonly Phrase OtherAccountHint = new("Your current account stays as it is. To come back to it, you'll need its name and password.",   "Нынешний аккаунт останется как есть. Чтобы вернуться к нему, понадобятся его имя и пароль.");
    public static readonly Phrase ReturnByLinkedAccount = new("Your current account stays as it is. To come back to it, sign in with the account that's connected to it.", "Нынешний аккаунт останется как есть. Чтобы вернуться к нему, войдите через привязанный к нему аккаунт.");
    public static readonly Phrase ReturnByEmailCode = new("To come back to {0}, you'll need a code from your email.", "Чтобы вернуться к игроку {0}, понадобится код из письма.");
    public static readonly Phrase AccountLossWarning = new("You won't be able to come back to {0}.", "Вернуться к игроку {0} не получится.");
    public static readonly Phrase WrongPassword   = new("Wrong password. Please try again.", "Неверный пароль. Попробуйте ещё раз.");
    public static readonly Phrase ForgotPassword  = new("Forgot your password?",      "Забыли пароль?");
    public static readonly Phrase NewAccountTitle = new("New player",                 "Новый игрок");
    public static readonly Phrase CreateAccountPrompt = new("There's no player called {0} yet. Create one?", "Игрока {0} ещё нет. Создать его?");
    public static readonly Phrase CreateAccount   = new("Create player",              "Создать игрока");

    // Text for the first start, and news
    public static readonly Phrase ChooseVoice     = new("Choose a voice",             "Выберите голос");
    public static readonly Phrase VoicePurpose    = new("It tells you what's happening in battle. You can change it later in Options.", "В бою он подскажет, что происходит. Сменить его можно в настройках.");
    public static readonly Phrase DeveloperMessage = new("A word from the team",      "Сообщение от команды");
    public static readonly Phrase ReadMore        = new("Read more",                  "Подробнее");
    public static readonly Phrase Ok              = new("OK",                         "ОК");
    public static readonly Phrase NewsMaps        = new("Five battlefields",          "Пять полей боя");
    public static readonly Phrase NewsMapsText    = new("Desert, jungle, ice, lava and a mine: each has its own paths and tricks.", "Пустыня, джунгли, лёд, лава и рудник: везде свои пути и хитрости.");
    public static readonly Phrase NewsHangar      = new("Your own hangar",            "Ваш собственный ангар");
    public static readonly Phrase NewsHangarText  = new("Your vehicles wait here between battles. Upgrade them, and try new ones.", "Здесь машины ждут следующего боя. Улучшайте их и пробуйте новые.");

    // Training lessons, played with keyboard and mouse
    public static readonly Phrase DrivingLesson   = new("Use W A S D or the arrow keys to drive to the yellow ring.", "Клавишами W A S D или стрелками ведите машину к жёлтому кругу.");
    public static readonly Phrase CameraLesson    = new("Move the mouse to look around: your turret follows. The next ring is on your right.", "Осмотритесь мышью: башня повернётся следом. Новый круг справа.");
    public static readonly Phrase CannonLesson    = new("Aim at the drone and hold the left mouse button until it's destroyed.", "Наведите прицел на дрон и удерживайте левую кнопку мыши, пока не уничтожите его.");
    public static readonly Phrase RocketLesson    = new("Keep aiming at the drone until the rockets lock on, then press the right mouse button.", "Держите прицел на дроне до захвата и нажмите правую кнопку мыши.");
    public static readonly Phrase ShieldLesson    = new("Press F to raise your shield for a second. Then drive to the ring.", "Нажмите F, чтобы включить щит на секунду. Затем поезжайте к кругу.");
    public static readonly Phrase ScopeLesson     = new("Press Shift to look through the scope, and destroy the distant drone.", "Нажмите Shift, посмотрите в прицел и уничтожьте дальний дрон.");

    // Training lessons, played with touch controls
    public static readonly Phrase DrivingLessonTouch = new("Use the joystick on the left to drive to the yellow ring.", "Джойстиком слева ведите машину к жёлтому кругу.");
    public static readonly Phrase CameraLessonTouch = new("Swipe the right half of the screen to turn your view and turret. The next ring is on your right.", "Осмотритесь, проводя по правой половине экрана: башня повернётся следом. Новый круг справа.");
    public static readonly Phrase CannonLessonTouch = new("Aim at the drone and tap until it's destroyed.", "Наведите прицел на дрон и касайтесь экрана, пока не уничтожите его.");
    public static readonly Phrase RocketLessonTouch = new("Keep aiming at the drone until the rockets lock on, then tap the rocket.", "Держите прицел на дроне до захвата, затем нажмите на ракету.");
    public static readonly Phrase ShieldLessonTouch = new("Tap the shield: it lasts a second. Then drive to the ring.", "Нажмите на щит: он держится секунду. Затем поезжайте к кругу.");
    public static readonly Phrase ScopeLessonTouch = new("Tap the crosshair on the right for the scope, and destroy the distant drone.", "Перекрестие справа открывает прицел. Уничтожьте дальний дрон.");

    public static readonly Phrase LeaveTraining   = new("Leave",                      "Выйти");
    public static readonly Phrase Target          = new("Target",                     "Мишень");
    public static readonly Phrase TrainingIsOver  = new("You're ready!",              "Вы готовы!");
    public static readonly Phrase TrainingBonus   = new("To get you started:",        "Для хорошего старта:");
}
