"""Buildings of the kingdom map: the league's, other worlds', harbour, servers, tents, posts."""
from lib import *
LB=('#6f9bd4','#3f6aa3','bc')
def emblem(s,f,u,v,k=1,c='#4a78b5'):  # the league's shield on a wall
    s.on(f,'M%g %gV%gQ%g %g %g %gQ%g %g %g %gV%gZ'%(u,v+18*k,v+8*k,u,v+2*k,u+7*k,v,u+14*k,v+2*k,u+14*k,v+8*k,v+18*k),c); s.onl(f,'M%g %gV%gM%g %gH%g'%(u+7*k,v+3*k,v+15*k,u+3*k,v+11*k,u+11*k),2.4,'#f6d36b')
s=I2()  # league fort: broad, with the league's blue roofs
s.box(-46,-46,46,46,0,20,STONE,0); s.q([(-46,-46,20),(46,-46,20),(46,46,20),(-46,46,20)],'#b9ab8c')
s.tower(-30,-30,11,20,56,'bc'); s.box(-22,-22,24,24,20,54,STONE,0); s.pyr(-22,-22,24,24,54,28,BLUE,5); s.flag(1,1,80,22,'#f6d36b',20)
f=s.L(-46,46); s.arch(f,35,0,22,20,'#7a4e28');
for x,y in((-46,46),(46,-46),(46,46)): s.tower(x,y,12,0,38,'bc')
emblem(s,s.L(-22,24,20),16,8,1.1); emblem(s,s.R(24,24,20),16,8,1.1,'#37609a'); s.done('league_fort')
s=I2()  # league tower
s.box(-22,-22,22,22,0,14,DARK); s.box(-16,-16,16,16,14,74,STONE,0); emblem(s,s.L(-16,16,14),9,26,1.05); emblem(s,s.R(16,16,14),9,26,1.05,'#37609a'); s.arch(s.L(-16,16,14),11,0,10,15,'#7a4e28')
s.box(-20,-20,20,20,74,84,WOOD,0); s.cren(-22,-22,22,22,84,9,8); s.at(0,0,92); s.p('M-9 6C-15 -6 -6 -10 -4 -24C6 -18 6 -10 6 -8C9 -10 9 -13 9 -16C17 -6 13 4 8 6Z','fi'); s.f=None; s.done('league_tower')
s=I2()  # league mine: a great crystal in the rock, fenced by league posts
s.p('M-56 28L-48 -2L-32 -14L-22 -34L4 -42L24 -30L34 -12L52 0L58 30L20 42H-24Z','ro'); s.p('M24 -30L34 -12L52 0L58 30L20 42L28 12L12 -6Z','#5d5340',st=0,sil=0,op=.5)
for x,y,k in((-4,-34,1.25),(18,-20,.9),(-24,-16,.85)): s.p('M%g %gl%g %gl%g %gl%g %gl%g %gZ'%(x-9*k,y+14*k,-3*k,-22*k,9*k,-20*k,11*k,18*k,-3*k,26*k),'#8fd3ee'); s.p('M%g %gl%g %gl%g %gl%g %gZ'%(x-3*k,y-28*k,11*k,18*k,-3*k,26*k,-8*k,-8*k),'#4c9cc6',st=0)
s.p('M-17 42V6Q0 -8 17 6V42Z','#241a12'); s.limb('M-19 43V4M19 43V4',6,'#b07a43'); s.limb('M-26 3H26',7,'#c9945c'); s.l('M-8 46L-2 18M8 46L2 18M-7 36H7',2.6,'#7d8a96')
s.f=lambda u,v:(u+42,v-8); s.l('M0 26V-44',5,INK); s.p('M1 -44L22 -37L1 -28Z','#4a78b5'); s.f=None; s.done('league_mine')
s=I2()  # league storehouse
s.box(-46,-30,36,32,0,34,PLAST,0); f=s.L(-46,32); s.arch(f,28,0,26,30,'#7a4e28'); s.onl(f,'M41 0V28M8 0V33M74 0V33',2.2,'#5a3a20'); emblem(s,s.R(36,32),22,6,1.2); s.gable(-46,-30,36,32,34,28,BLUE,PLAST)
s.crate(42,-22,0,15); s.crate(42,-2,0,15); s.crate(44,-14,15,13); s.barrel(22,44,8,16); s.barrel(2,46,8,16); s.flag(-46,1,62,20,'#f6d36b',18); s.done('league_store')
for c,a,b in(('red','#d0503f','#8c2c26'),('blue','#4a78b5','#2d4f80')):  # posts on the edge of a league's land
    s=I2(); s.e(0,44,20,8,'#a57c4a'); s.p('M-8 44V-18L0 -27L8 -18V44Q0 48 -8 44Z','wc'); s.p('M-9 20V2Q0 6 9 2V20Q0 24 -9 20Z',a); s.p('M-9 -8Q0 -4 9 -8V-18L0 -28L-9 -18Z',a); s.p('M2 -6L9 -8V-18L0 -28Z',b,st=0); s.e(0,-34,7.5,7.5,'#f6d36b'); s.done('range_post_'+c,shadow=(26,9))
# castles from elsewhere: dark stone, green light, one more crown of thorns each level
D=('#7a6f92','#4f4668','#8d82a6')
def spike(s,x,y,z,h,r,c='pu'):
    a,b=s.P(x,y,z); s.p('M%g %gC%g %g %g %g %g %gC%g %g %g %g %g %gQ%g %g %g %gZ'%(a-r,b,a-r*.8,b-h*.4,a-r*.1,b-h*.6,a+r*.25,b-h,a+r*.3,b-h*.55,a+r,b-h*.4,a+r,b,a,b+r*.6,a-r,b),c)
def eye(s,f,u,v,w,h,c): s.on(f,'M%g %gQ%g %g %g %gQ%g %g %g %gZ'%(u,v+h/2,u+w/2,v+h*1.15,u+w,v+h/2,u+w/2,v-h*.15,u,v+h/2),c)
for n in range(1,6):
    c=['#b7f06a','#7fe6d8','#ffe27a','#ffad4a','#ff7a8a'][n-1]; s=I2(dp=0 if n>3 else 1); w=26+4*n; h=22+4*n
    if n>2: spike(s,-w+4,-w+4,0,44+14*n,10)
    s.box(-w,-w,w,w,0,h*.6,D,0); s.q([(-w,-w,h*.6),(w,-w,h*.6),(w,w,h*.6),(-w,w,h*.6)],'#5d5478')
    if n>3: spike(s,-w*.55,w*.1,h*.6,50+6*n,9); spike(s,w*.1,-w*.55,h*.6,50+6*n,9)
    k=w*.5; z=h*.6+16+7*n; s.box(-k,-k,k,k,h*.6,z,D,0); spike(s,0,0,z,24+9*n,k*1.25)
    if n>1: spike(s,-k,k,z-2,16+3*n,5); spike(s,k,-k,z-2,16+3*n,5); spike(s,k,k,z-4,16+3*n,5)
    eye(s,s.L(-k,k,h*.6),k*.4,6+3*n,k*1.2,9+n,c); eye(s,s.R(k,k,h*.6),k*.4,6+3*n,k*1.2,9+n,c)
    s.arch(s.L(-w,w),w-9,0,18,h*.5,c); s.onl(s.L(-w,w),'M%g 0V%g'%(w,h*.5),2,'#4f4668')
    for x,y in((-w,w),(w,-w),(w,w)): spike(s,x,y,-2,h+12+4*n,8+n*.6)
    if n==5: a,b=s.P(0,0,z+24+45-6); s.e(a+k*.3,b-5,8,8,c); s.e(a+k*.3-2,b-7,2.6,2.6,'#fff',st=0,sil=0)
    s.done('alien_castle_%d'%n,maxk=[.68,.66,.645,9,9][n-1])
s=I2()  # harbour, in a lake
s.box(-54,-54,-8,-22,0,8,STONE); s.tower(-38,-40,9,8,50,'rc'); s.box(-26,-50,-8,-28,8,24,PLAST,0); s.gable(-26,-50,-8,-28,24,14,BLUE,PLAST,o=3)
s.box(-54,-18,22,-2,0,6,WOOD); s.onl(lambda u,v:s.P(-54+u,-18+v,6),'M18 1V15M38 1V15M58 1V15',1.8,'#7a4e28')
s.at(8,32,0,.95); s.limb('M0 -8V-62',3.4,'#b07a43'); s.p('M4 -62Q36 -46 32 -16L4 -14Z','#fff3da'); s.p('M4 -46Q26 -42 32 -26L32 -18Q20 -28 4 -30Z','#c4473a',st=0); s.p('M-4 -56Q-22 -34 -24 -16L-4 -14Z','#ecd9b4'); s.p('M-40 -12Q0 -3 42 -12Q36 12 22 14H-20Q-34 12 -40 -12Z','wl'); s.f=None; s.done('harbour_map',shadow=0)
# servers: a castle seen from afar, on its own ground
def isle(s,c='gg'): s.ground(-50,-50,50,50,'#a3c468',5,'#5b7f38')
for n in(1,2,3):
    s=I2(); isle(s); r=[None,'rc','bc','go'][n]
    if n==3: s.tower(-18,-18,9,0,78,'go')
    s.box(-24,-24,24,24,0,20+6*n,STONE,0); s.cren(-26,-26,26,26,20+6*n,8,8)
    if n>1: s.box(-10,-10,12,12,20+6*n,44+8*n,STONE,0); s.pyr(-10,-10,12,12,44+8*n,22,RED if n==2 else GOLD,4)
    s.arch(s.L(-24,24),16,0,16,18,'#7a4e28')
    for x,y in((-26,26),(26,-26),(26,26)): s.tower(x,y,9,0,32+7*n,r)
    s.flag(0,0,(28 if n==1 else 62+8*n),20,['','#c4473a','#f6d36b','#c4473a'][n],18); s.done('server_castle_%d'%n,shadow=0)
def tent(name,c1,c2,flag,fire=1):
    s=I2(); s.f=lambda u,v:(u,v)
    s.p('M14 -44L54 8L30 30L-8 32Z',c2); s.p('M-48 24L-6 -46L14 -44Q22 -10 30 32Q-10 42 -48 24Z',c1); s.p('M-6 -46L14 -44Q18 -26 21 -12L8 -14Z',flag,sil=0); s.p('M-24 31L-3 -14L10 35Q-8 36 -24 31Z','#3a2a1c'); s.p('M-24 31L-3 -14L-12 33Z','#fff3da')
    s.l('M4 -44V-64',4.4,INK); s.p('M5 -65L25 -58L5 -50Z',flag)
    if fire: s.f=lambda u,v:(44+u,42+v); s.limb('M-12 4L12 -3M-12 -3L12 4',4,'#7a4e28'); s.p('M-10 -2C-14 -12 -5 -16 -4 -26C4 -22 5 -16 5 -12C8 -14 8 -17 8 -19C14 -10 12 -2 8 1C3 3 -6 2 -10 -2Z','fi')
    s.f=None; s.done(name,shadow=(58,14))
tent('march_tent','bl','bd','#f6d36b'); tent('march_tent_hostile','cr','#6d2430','#3f4650')
# what a player sets up on the map: a garden gnome among flowers
s=I2(); s.e(0,40,42,17,'gg'); s.e(-10,43,9,5.5,'wd'); s.e(10,43,9,5.5,'wd')
s.p('M-21 38Q-26 8 -13 -10H13Q26 8 21 38Q0 46 -21 38Z','bc'); s.p('M-22 24Q0 32 22 24V31Q0 39 -22 31Z','wd',sil=0); s.p('M-5 27H5V36H-5Z','go',sil=0)
s.e(0,-13,14,12,'#f3c79c'); s.p('M-15 -13Q-20 12 0 24Q20 12 15 -13Q8 -4 0 -6Q-8 -4 -15 -13Z','#fff8e6'); s.e(0,-9,4.6,4,'#e58d6d',sil=0)
for x in(-6,6): s.e(x,-15,1.6,2,INK,st=0,sil=0)
s.p('M-19 -18Q-11 -46 5 -66Q11 -40 19 -18Q0 -26 -19 -18Z','rc')
for x,y,c in((-30,38,'#c4473a'),(-20,47,'#fff3da'),(30,38,'#f6d36b'),(19,48,'#c4473a'),(-34,46,'#f6d36b'),(33,47,'#fff3da')): s.e(x,y,5,4.6,c,sil=0); s.e(x,y,1.6,1.6,'#b9802a',st=0,sil=0)
s.done('placement',shadow=0)
