/*
 * Hands the game to the launcher, whose result becomes the exit code.
 */
using Engine.Platform;
using Game;

return Launcher.Run(new DollsHouse(), args);
