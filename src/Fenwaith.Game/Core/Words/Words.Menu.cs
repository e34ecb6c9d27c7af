namespace Fenwaith.Game;

// The main menu: the hangar with its panels.
public static partial class Words
{
    public static readonly Phrase Play            = new("Play",                       "В бой");
    public static readonly Phrase PremiumBattles  = new("{0} premium battles left",   "Премиум-боёв: {0}");
    public static readonly Phrase DaysLeft        = new("{0} days",                   "{0} дн.");
    public static readonly Phrase HoursLeft       = new("{0} hours",                  "{0} ч.");
    public static readonly Phrase ToHangar        = new("Back to the hangar",         "Возвращаемся в ангар");
    public static readonly Phrase MainMenu        = new("To the hangar",              "В ангар");
    public static readonly Phrase Rating          = new("Rating",                     "Рейтинг");

    // What can be upgraded
    public static readonly Phrase Cannon          = new("Cannon",                     "Пушка");
    public static readonly Phrase Missiles        = new("Missiles",                   "Ракеты");
    public static readonly Phrase Armor           = new("Armor",                      "Броня");
    public static readonly Phrase Engine          = new("Engine",                     "Мотор");
    public static readonly Phrase Sensors         = new("Sensors",                    "Сенсоры");

    // The list
    public static readonly Phrase Training        = new("Training",                   "Обучение");
    public static readonly Phrase Account         = new("Account",                    "Аккаунт");
    public static readonly Phrase Options         = new("Options",                    "Настройки");
    public static readonly Phrase ServerIsAway    = new("The server can't be reached. You can fight bots, and your progress is kept here.", "Сервер недоступен. Сражаться можно с ботами, прогресс хранится здесь.");
    public static readonly Phrase Community       = new("Our community",              "Наше сообщество");
    public static readonly Phrase Forum           = new("Forum",                      "Форум");
    public static readonly Phrase SendFeedback    = new("Send feedback",              "Написать нам");
    public static readonly Phrase PrivacyPolicy   = new("Privacy policy",             "Конфиденциальность");

    // Options
    public static readonly Phrase Controls        = new("Controls",                   "Управление");
    public static readonly Phrase CameraSpeed     = new("Camera speed",               "Скорость камеры");
    public static readonly Phrase InvertCamera    = new("Invert up and down",         "Обратить верх и низ");
    public static readonly Phrase SmoothJoystick  = new("Joystick without steps",     "Плавный джойстик");
    public static readonly Phrase ScreenButtons   = new("Buttons on the screen",      "Кнопки на экране");
    public static readonly Phrase Arrange         = new("Move",                       "Сдвинуть");
    public static readonly Phrase ArrangeReason   = new("Drag each to where your finger reaches it.", "Перетащите каждую туда, где вам удобно.");
    public static readonly Phrase Reset           = new("Reset",                      "Сбросить");
    public static readonly Phrase PictureAndSound = new("Picture and sound",          "Картинка и звук");
    public static readonly Phrase HighQuality     = new("High graphics quality",      "Высокое качество");
    public static readonly Phrase Sound           = new("Sound",                      "Звук");
    public static readonly Phrase Music           = new("Music",                      "Музыка");
    public static readonly Phrase VoiceMessages   = new("Voice messages",             "Голосовые сообщения");
    public static readonly Phrase Voice           = new("Voice",                      "Голос");
    public static readonly Phrase Man             = new("Man",                        "Мужской");
    public static readonly Phrase Woman           = new("Woman",                      "Женский");
    public static readonly Phrase ScreenLanguage  = new("Language",                   "Язык");
    public static readonly Phrase Version         = new("Version {0}",                "Версия {0}");
    public static readonly Phrase Credits         = new("Credits",                    "Авторы");
    public static readonly Phrase CreditPicture   = new("Picture",                    "Графика");
    public static readonly Phrase CreditPhysics   = new("Physics",                    "Физика");
    public static readonly Phrase CreditNet       = new("Net and data",               "Сеть и данные");
    public static readonly Phrase CreditFont      = new("Font",                       "Шрифт");
    public static readonly Phrase CreditVoices    = new("Voices",                     "Голоса");

    // The keys of the motion controller
    public static readonly Phrase MotionController = new("Motion controller",         "Контроллер движений");
    public static readonly Phrase SetUp           = new("Set up",                     "Настроить");
    public static readonly Phrase PressAnyButton  = new("PRESS ANY BUTTON TO SETUP",  "НАЖМИТЕ ЛЮБУЮ КНОПКУ, ЧТОБЫ НАЧАТЬ");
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

    // The account
    public static readonly Phrase Name            = new("Name",                       "Имя");
    public static readonly Phrase Password        = new("Password",                   "Пароль");
    public static readonly Phrase Mail            = new("E-mail",                     "Почта");
    public static readonly Phrase SignedInAs      = new("Signed in as",               "Вы вошли как");
    public static readonly Phrase NoMail          = new("none yet",                   "пока нет");
    public static readonly Phrase Change          = new("Change",                     "Изменить");
    public static readonly Phrase TakeIt          = new("Take it",                    "Сохранить");
    public static readonly Phrase SendMail        = new("Send",                       "Отправить");
    public static readonly Phrase SignIn          = new("Sign in",                    "Войти");
    public static readonly Phrase GamesAccount    = new("Connect a games account",    "Привязать игровой аккаунт");
    public static readonly Phrase SocialNetwork   = new("Connect a social network",   "Привязать соцсеть");
    public static readonly Phrase UseOtherAccount = new("Use another account",        "Войти в другой аккаунт");

    public static readonly Phrase NickTitle       = new("A new name",                 "Новое имя");
    public static readonly Phrase NewNick         = new("3 to 12 letters or digits",  "От 3 до 12 латинских букв или цифр");
    public static readonly Phrase FirstNickIsFree = new("The first change is free.",  "Первая смена бесплатна.");
    public static readonly Phrase NickCosts       = new("It costs {0} coins.",        "Это стоит {0} монет.");
    public static readonly Phrase PasswordTitle   = new("A new password",             "Новый пароль");
    public static readonly Phrase PasswordRule    = new("With it you play on any machine.", "С ним можно играть на любом компьютере.");
    public static readonly Phrase NewPassword     = new("5 to 20 letters or digits",  "От 5 до 20 букв или цифр");
    public static readonly Phrase UnsafePassword  = new("It needs 5 to 20 letters or digits.", "Нужно от 5 до 20 букв или цифр.");
    public static readonly Phrase MailTitle       = new("Your e-mail",                "Ваша почта");
    public static readonly Phrase MailReason      = new("We send you your name and password, in case you need them one day.", "Мы пришлём имя и пароль на случай, если они понадобятся.");

    public static readonly Phrase OtherAccountTitle  = new("Another account",         "Другой аккаунт");
    public static readonly Phrase OtherAccountReason = new("Your present account stays as it is. You can come back to it at any time.", "Нынешний аккаунт останется как есть. К нему всегда можно вернуться.");
    public static readonly Phrase WrongPassword   = new("This password does not fit the name.", "Пароль не подходит к имени.");
    public static readonly Phrase ForgotPassword  = new("Forgot the password?",       "Забыли пароль?");
    public static readonly Phrase NewAccountTitle = new("A new player",               "Новый игрок");
    public static readonly Phrase FoundAccount    = new("Nobody is called {0} yet. Do you want to begin anew under this name?", "Имя {0} пока свободно. Начать заново под ним?");
    public static readonly Phrase MakeAccount     = new("Begin anew",                 "Начать заново");

    // The first start, and news
    public static readonly Phrase WhoSpeaks       = new("Who shall speak to you?",    "Кто будет говорить с вами?");
    public static readonly Phrase VoiceReason     = new("In battle a voice tells you what happens. You can change it in the options.", "В бою голос сообщает, что происходит. Сменить его можно в настройках.");
    public static readonly Phrase EnglishMan      = new("English, a man",             "Английский, мужской");
    public static readonly Phrase EnglishWoman    = new("English, a woman",           "Английский, женский");
    public static readonly Phrase WordFromMakers  = new("A word from the team",       "Сообщение от команды");
    public static readonly Phrase Ok              = new("OK",                         "ОК");
    public static readonly Phrase NewsMaps        = new("Five places to fight for",   "Пять мест для боя");
    public static readonly Phrase NewsMapsText    = new("Desert, ruins, ice, lava and a mine: each has its own ways and tricks.", "Пустыня, руины, лёд, лава и шахта: везде свои пути и хитрости.");
    public static readonly Phrase NewsHangar      = new("A hangar of your own",       "Собственный ангар");
    public static readonly Phrase NewsHangarText  = new("Your vehicles wait here between battles, and your progress follows you to any machine.", "Здесь машины ждут между боями, а успехи следуют за вами на любой компьютер.");

    // The training
    public static readonly Phrase TeachDriving    = new("Drive with W A S D to the yellow light.", "Ведите машину клавишами W A S D к жёлтому свету.");
    public static readonly Phrase TeachLooking    = new("The mouse turns the view, and the turret follows. The next light is on the right.", "Мышь поворачивает взгляд, а за ним и башню. Следующий свет справа.");
    public static readonly Phrase TeachGuns       = new("Put the sight on a drone and press the left button. Then go on.", "Наведите прицел на дрон и нажмите левую кнопку. Затем вперёд.");
    public static readonly Phrase TeachRockets    = new("Keep the sight on a drone until it is locked, then press the right button.", "Держите прицел на дроне до захвата, затем нажмите правую кнопку.");
    public static readonly Phrase TeachShield     = new("F raises your shield for a few seconds. Cross the bridge behind it.", "F поднимает щит на несколько секунд. Перейдите мост под его защитой.");
    public static readonly Phrase TeachScope      = new("Shift opens the scope. Hit the drone far away, and go to the last light.", "Shift открывает прицел. Попадите в дальний дрон и идите к последнему свету.");

    // The same where fingers play
    public static readonly Phrase TouchDriving    = new("Drive with the pad on the left to the yellow light.", "Ведите машину джойстиком слева к жёлтому свету.");
    public static readonly Phrase TouchLooking    = new("Stroke the right half of the screen: the view turns, and the turret follows. The next light is on the right.", "Проведите по правой половине экрана: взгляд повернётся, а за ним и башня. Следующий свет справа.");
    public static readonly Phrase TouchGuns       = new("Put the sight on a drone and tap. Then go on.", "Наведите прицел на дрон и коснитесь экрана. Затем вперёд.");
    public static readonly Phrase TouchRockets    = new("Keep the sight on a drone until it is locked, then press the rocket.", "Держите прицел на дроне до захвата, затем нажмите на ракету.");
    public static readonly Phrase TouchShield     = new("The shield holds for a few seconds. Press it, and cross the bridge behind it.", "Щит держится несколько секунд. Нажмите на него и перейдите мост под его защитой.");
    public static readonly Phrase TouchScope      = new("The crosshair on the right opens the scope. Hit the drone far away, and go to the last light.", "Перекрестие справа открывает прицел. Попадите в дальний дрон и идите к последнему свету.");

    public static readonly Phrase Target          = new("Target",                     "Мишень");
    public static readonly Phrase TrainingIsOver  = new("You are ready",              "Вы готовы");
    public static readonly Phrase TrainingBonus   = new("For a good start:",          "На хорошее начало:");
}
