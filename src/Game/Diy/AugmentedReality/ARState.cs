namespace Game.Diy.AugmentedReality;

/// <summary>Whether a device can do it, and how far it is. Whatever comes after the check means that it can.</summary>
public enum ARState { None, Unsupported, CheckingAvailability, NeedsInstall, Installing, Ready, Initializing, Tracking }
