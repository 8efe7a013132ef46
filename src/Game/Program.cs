using Engine.Platform;

return Launcher.Run(new PlainGame("Sample"), args);
